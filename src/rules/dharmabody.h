#pragma once

#include <cstdint>

// The dharma body and the golden body are two spirit bodies that make the player's hero stronger.
namespace DharmaBody {
constexpr int32_t lastLevel = 16;

// How many points each of the panel's three buttons buys.
constexpr int32_t portions[] = {1, 729, 19'683};
// To raise the level of a spirit body, the player buys points. A point for the dharma body costs
// cultivation and pearls. A point for the golden body costs experience and coins.
constexpr int32_t cultivation = 200, pearls = 3, experience = 100'000, coins = 250'000;

struct Lesson {
  int32_t crystals, points;
};
// The player can teach his spirit body a skill in three ways: the skill gets a random slot, a new
// slot, or a slot that he chooses. Each way costs some crystals and brings some points. A new
// slot opens only with luck, but it is certain to open whenever he has collected 10 points.
constexpr Lesson lessons[] = {{0, 1}, {25, 3}, {400, 0}};

// The effect of the four symbols: a dharma body's bonus of 10%, for example, becomes 15%.
constexpr int32_t percentOfSymbols = 50;
}  // namespace DharmaBody
