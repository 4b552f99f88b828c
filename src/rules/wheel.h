#pragma once

#include <cstdint>

// The player can turn a wheel of fortune several times. These are the prices of the first turn, the
// second turn and so on, in spirit stones.
constexpr int32_t wheelPrices[] = {288, 888, 2888, 8888, 28888, 88888, 288888};
