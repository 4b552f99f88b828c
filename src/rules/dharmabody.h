#pragma once

#include <cstdint>

// The dharma body (fashen) and the golden body (jinshen).
namespace DharmaBody {
constexpr int32_t lastLevel = 16;

// How many points of essence a body can gain at once. A point for the dharma body costs cultivation
// and pearls, one for the golden body experience and coins.
constexpr int32_t portions[] = {1, 729, 19'683};
constexpr int32_t cultivation = 200, pearls = 3, experience = 100'000, coins = 250'000;

// The three ways to learn an ability from a book: how many crystal shards the way costs, and for
// how many books it counts towards a certain success.
struct Lesson {
  int32_t crystals, books;
};
constexpr Lesson lessons[] = {{0, 1}, {25, 3}, {400, 0}};  // anywhere, a new place, a chosen one

// The four symbols raise the percentages that the dharma body gives by so many percent.
constexpr int32_t percentOfSymbols = 50;
}  // namespace DharmaBody
