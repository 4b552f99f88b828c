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

// A body learns skills from books. `crystals` is the price of a lesson in crystal shards. It is a
// matter of luck whether a lesson opens a new slot for the skill, but it surely happens once in ten
// books. `books` is how many books the lesson counts for.
struct Lesson {
  int32_t crystals, books;
};
// There are three types of lessons. The first puts the skill into a random slot, the second into a
// new slot, and the third into one that the player chooses.
constexpr Lesson lessons[] = {{0, 1}, {25, 3}, {400, 0}};

// The dharma body increases some attributes of the hero by a percentage. The four symbols
// (sixiang), mythical beasts that the player adds to the body, make these percentages larger by
// half, so that 4% become 6%.
constexpr int32_t percentOfSymbols = 50;
}  // namespace DharmaBody
