#pragma once

// Once a day the player can bow to the strongest player, the war god, to gain experience. He gets
// this many percent of what his hero needs for the next level. Above lastLevelWithWorshipPercent
// the gain is a fixed number.
constexpr int worshipPercent = 20, lastLevelWithWorshipPercent = 134;
constexpr int worshipAboveThat = 20'000'000;
