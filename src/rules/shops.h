#pragma once

#include <cstdint>

constexpr int32_t mostBoughtAtOnce = 999;

// The monthly exchange has the same id in shopData and in huodongData (festivals).
constexpr int32_t monthlyExchange = 107;
