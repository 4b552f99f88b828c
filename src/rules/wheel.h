#pragma once

#include <cstdint>

// In spirit stones. Each turn of the wheel of fortune costs more than the one before.
constexpr int32_t wheelPrices[] = {288, 888, 2888, 8888, 28888, 88888, 288888};
