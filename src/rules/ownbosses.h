#pragma once

// How many more fights against his own bosses a player may buy a day, and the price of each in
// literary merit.
constexpr int ownBossFightsToBuy = 15, ownBossFightPrice = 500;

constexpr int levelForOverlord = 70;
