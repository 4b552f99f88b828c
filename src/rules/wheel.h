#pragma once

#include <cstdint>

// The prices of the first turn of the wheel of fortune, the second one and so on, in spirit stones.
constexpr int32_t wheelPrices[] = {288, 888, 2888, 8888, 28888, 88888, 288888};
