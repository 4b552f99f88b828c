#pragma once

#include <cstdint>

// Tasks in the peach garden make its tree angrier. At this anger, the player can tame the tree.
constexpr int32_t mostPeachAnger = 50;
// How many spirit stones it costs to get another task of the peach garden on the same day.
constexpr int32_t peachTaskPrice = 100;
