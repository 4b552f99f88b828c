#pragma once

// Once a day, a player can bow to the strongest player, which gives him experience. On low levels
// he gets a percentage of what he needs for the next level. On higher levels he gets a fixed
// amount.
constexpr int worshipPercent = 20, lastLevelWithWorshipPercent = 134;
constexpr int fixedWorshipExp = 20'000'000;
