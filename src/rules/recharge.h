#pragma once

#include <cstdint>

// Top-ups are recorded in spirit stones, not in yuan.
constexpr int32_t stonesPerYuan = 10;
