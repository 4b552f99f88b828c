#pragma once

// Luck increases the chance of double loot. This many points are needed for one percent.
constexpr int luckPerPercent = 5;
