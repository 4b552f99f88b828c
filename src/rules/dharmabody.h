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

// A body learns a skill from a book in one of three ways. crystals is the price of the way in
// crystal shards. After a certain number of books a lesson is sure to succeed, and books is how
// many this lesson counts for.
struct Lesson {
  int32_t crystals, books;
};
// The first lesson is for a random slot, the second for a new one, and the third for one that the
// player chooses.
constexpr Lesson lessons[] = {{0, 1}, {25, 3}, {400, 0}};

// The four symbols (sixiang) increase the percentages in the dharma body's attributes by this many
// percent.
constexpr int32_t percentOfSymbols = 50;
}  // namespace DharmaBody
