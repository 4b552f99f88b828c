#pragma once

// Some bosses are fought by each player alone. How many more of these fights he can buy each day,
// and what each fight costs in literary merit (points from the quiz).
constexpr int ownBossFightsToBuy = 15, ownBossFightPrice = 500;

constexpr int levelForOverlord = 70;
