#pragma once

#include <cstdint>

// The wheel of spirit stones: what each turn costs, from the first to the last.
constexpr int32_t wheelPrices[] = {288, 888, 2888, 8888, 28888, 88888, 288888};
