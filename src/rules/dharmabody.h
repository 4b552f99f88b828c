#pragma once

#include <cstdint>

// The dharma body (fashen) and the golden body (jinshen) are two spirit bodies that the player
// trains. They add attributes and skills to his hero.
namespace DharmaBody {
constexpr int32_t lastLevel = 16;

// The player buys points for a body in one of these portions. A point for the dharma body costs
// cultivation and spirit pearls. A point for the golden body costs experience and coins.
constexpr int32_t portions[] = {1, 729, 19'683};
constexpr int32_t cultivation = 200, pearls = 3, experience = 100'000, coins = 250'000;

// A body learns skills from books. `crystals` is the price of a lesson in crystal shards. After
// every ten books a lesson is certain to succeed, and `books` is how many books this lesson counts
// for.
struct Lesson {
  int32_t crystals, books;
};
// The first type of lesson fills a random slot, the second a new slot, and the third one that the
// player chooses.
constexpr Lesson lessons[] = {{0, 1}, {25, 3}, {400, 0}};

// The dharma body increases some attributes of the hero by a percentage. The four symbols (sixiang)
// make these percentages larger by half, so that 4% become 6%.
constexpr int32_t percentOfSymbols = 50;
}  // namespace DharmaBody
