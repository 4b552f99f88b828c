#pragma once

#include <cstdint>

constexpr int32_t mostBoughtAtOnce = 999;

// The id of the monthly exchange, in shopData and in huodongData.
constexpr int32_t monthlyExchange = 107;
