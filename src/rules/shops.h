#pragma once

#include <cstdint>

constexpr int32_t mostBoughtAtOnce = 999;

// The monthly exchange is a shop and a festival. It has the same id in shopData and in huodongData.
constexpr int32_t monthlyExchange = 107;
