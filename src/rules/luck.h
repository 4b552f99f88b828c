#pragma once

// How many points of luck increase the chance of double loot by one percent.
constexpr int luckPerPercent = 5;
