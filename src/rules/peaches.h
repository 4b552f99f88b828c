#pragma once

#include <cstdint>

// Tasks in the peach garden make its tree angry. At this anger the player can tame it.
constexpr int32_t mostPeachAnger = 50;
// The price in spirit stones of another garden task on the same day.
constexpr int32_t peachTaskPrice = 100;
