#pragma once

// Each player has bosses that only he can fight. He can buy this many additional fights a day. The
// price of each is in literary merit (wencai).
constexpr int ownBossFightsToBuy = 15, ownBossFightPrice = 500;

constexpr int levelForOverlord = 70;
