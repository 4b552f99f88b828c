#pragma once

// The experience for a bow to the war god: so many percent of what the hero's level takes. Above
// the last level it is the same for everybody.
constexpr int worshipPercent = 20, lastLevelWithWorshipPercent = 134;
constexpr int worshipAboveThat = 20'000'000;
