#pragma once

#include <cstdint>

// The price of each turn of the wheel, in spirit stones, from the first to the last.
constexpr int32_t wheelPrices[] = {288, 888, 2888, 8888, 28888, 88888, 288888};
