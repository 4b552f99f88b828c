#pragma once

// What a bow to the war god brings in experience: a share of the level, and above the last one that
// has any the same for everybody.
constexpr int worshipPercent = 20, lastLevelWithWorshipPercent = 134;
constexpr int worshipAboveThat = 20'000'000;
