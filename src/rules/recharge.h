#pragma once

#include <cstdint>

// The sums of recharges are counted in the spirit stones that they buy.
constexpr int32_t stonesPerYuan = 10;
