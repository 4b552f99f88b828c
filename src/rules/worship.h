#pragma once

// Once a day the player can bow to the war god for experience. He gets this many percent of what
// his hero's level needs. Above lastLevelWithWorshipPercent it is a fixed sum.
constexpr int worshipPercent = 20, lastLevelWithWorshipPercent = 134;
constexpr int worshipAboveThat = 20'000'000;
