#pragma once

// Bowing to the strongest player once a day brings 20% of a level's experience.
constexpr int worshipPercent = 20, lastLevelWithWorshipPercent = 134;
constexpr int worshipAboveThat = 20'000'000;
