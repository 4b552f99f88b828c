#pragma once

#include <cstdint>

constexpr int32_t mostBoughtAtOnce = 999;

// The monthly exchange is both a shop and a festival, with the same id.
constexpr int32_t monthlyExchange = 107;
