#pragma once

#include <cstdint>

// The dharma body, and the golden one.
namespace DharmaBody {
constexpr int32_t lastLevel = 16;

// How much essence can be gained at once. For each point the first body takes cultivation and
// pearls, and the golden one experience and coins.
constexpr int32_t portions[] = {1, 729, 19'683};
constexpr int32_t cultivation = 200, pearls = 3, experience = 100'000, coins = 250'000;

// A book: what it takes besides by where its ability goes, and how many books it counts for.
struct Lesson {
  int32_t crystals, books;
};
constexpr Lesson lessons[] = {{0, 1}, {25, 3}, {400, 0}};  // anywhere, a new place, a chosen one

// The four symbols add so much to what the first body gives as a share.
constexpr int32_t percentOfSymbols = 50;
}  // namespace DharmaBody
