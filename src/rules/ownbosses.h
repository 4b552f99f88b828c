#pragma once

// How many more fights against his own bosses a player can buy each day, and their price.
constexpr int ownBossFightsToBuy = 15, ownBossFightPrice = 500;

constexpr int levelForOverlord = 70;
