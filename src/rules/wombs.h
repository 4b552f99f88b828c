#pragma once

#include <cstddef>
#include <cstdint>

// A partner who was reborn has a dao womb (daotai), which gives him attributes and skills.
namespace Womb {
constexpr int32_t levelCaps[] = {20, 20, 30, 40, 50};  // the index is the number of rebirths

// The player can replace a partner's aptitudes, which are random attributes, by new ones. At each
// of these grades he can choose one more aptitude that is always among the new ones.
constexpr int32_t gradesWithChoice[] = {4, 6, 7};

// Washing draws the values of a partner's aptitudes again. After this many washes the player can
// reset them to their lowest values, and gets all the washes back for free. A partner's first reset
// costs nothing, and later ones cost a pill for every ten washes.
constexpr int32_t leastWashed = 100;
constexpr int32_t PillsToWashAnew(int32_t washed) {
  return (washed + 9) / 10;
}

// A partner's dao womb has slots for divine wombs (shentai), which increase his attributes. Most of
// them use the same formula. These are the ids of the exceptions in shentaiData.
enum Kind : int32_t { Attack = 101, Defence = 102, SixAttributes = 131 };

// A dao womb has slots for divine abilities (shentong). Filling a slot brings a random ability.
// After every fillingsPerChoice fillings the player can choose one himself.
constexpr size_t slots = 5;
constexpr int32_t firstLevelWithAbilities = 10;
constexpr int32_t expToFill = 500, coinsToFill = 100'000'000, crystalsToFill = 10;
constexpr int32_t fillingsPerChoice = 30;
constexpr int32_t expToRaise = 1000;
constexpr int32_t crystalsToExchange = 50;
}  // namespace Womb
