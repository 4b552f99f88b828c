#pragma once

#include <cstddef>
#include <cstdint>

// A partner who was reborn has a dao womb (daotai), which gives him attributes and skills.
namespace Womb {
constexpr int32_t levelCaps[] = {20, 20, 30, 40, 50};  // the index is the number of rebirths

// At each of these grades, one more of a partner's random attributes can be chosen.
constexpr int32_t gradesWithChoice[] = {4, 6, 7};

// Washing draws new values for a partner's aptitudes. After 100 washes they can be reset.
constexpr int32_t leastWashed = 100;
// Returns the price of a reset. A partner's first one is free.
constexpr int32_t PillsToWashAnew(int32_t washed) {
  return (washed + 9) / 10;
}

// Divine wombs with their own formula. All others increase a partner's attributes alike.
enum Kind : int32_t { Attack = 101, Defence = 102, SixAttributes = 131 };

// Slots for random divine abilities. After every 30 fillings the player can choose one.
constexpr size_t slots = 5;
constexpr int32_t firstLevelWithAbilities = 10;
constexpr int32_t expToFill = 500, coinsToFill = 100'000'000, crystalsToFill = 10;
constexpr int32_t fillingsPerChoice = 30;
constexpr int32_t expToRaise = 1000;
constexpr int32_t crystalsToExchange = 50;
}  // namespace Womb
