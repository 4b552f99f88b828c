#pragma once

#include <cstdint>

// The prices for turning the wheel of fortune, in spirit stones. Each turn costs more than the one
// before.
constexpr int32_t wheelPrices[] = {288, 888, 2888, 8888, 28888, 88888, 288888};
