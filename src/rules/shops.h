#pragma once

#include <cstdint>

constexpr int32_t mostBoughtAtOnce = 999;

// The exchange of the month has the same number as a shop and in the calendar.
constexpr int32_t monthlyExchange = 107;
