#pragma once

// More fights against one's own bosses: how many a day, and for how much literary merit.
constexpr int ownBossFightsToBuy = 15, ownBossFightPrice = 500;

constexpr int levelForOverlord = 70;
