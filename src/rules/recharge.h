#pragma once

#include <cstdint>

// Top-ups with real money are recorded as the number of spirit stones that they buy.
constexpr int32_t stonesPerYuan = 10;
