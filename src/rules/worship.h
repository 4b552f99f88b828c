#pragma once

// Once a day, a player gets experience for bowing to the strongest one: on low levels a percentage
// of what he needs for the next level, and on higher levels a fixed amount.
constexpr int worshipPercent = 20, lastLevelWithWorshipPercent = 134;
constexpr int fixedWorshipExp = 20'000'000;
