#pragma once

#include <cstdint>

// The dharma body and the golden body are spirit bodies that strengthen the player's hero.
namespace DharmaBody {
constexpr int32_t lastLevel = 16;

// The player buys points for a body in these portions.
constexpr int32_t portions[] = {1, 729, 19'683};
// The price of a point: cultivation and pearls, or for the golden body experience and coins.
constexpr int32_t cultivation = 200, pearls = 3, experience = 100'000, coins = 250'000;

// A lesson in which a spirit body learns a skill from books.
struct Lesson {
  int32_t crystals, books;  // the price; ten books are certain to open a new slot
};
// Lessons for a skill in a random slot, in a new slot, and in a chosen slot.
constexpr Lesson lessons[] = {{0, 1}, {25, 3}, {400, 0}};

// The four symbols (mythical beasts) increase the body's bonuses by half: 4% become 6%.
constexpr int32_t percentOfSymbols = 50;
}  // namespace DharmaBody
