#pragma once

#include <cstddef>
#include <cstdint>

// A partner who was reborn has a dao womb (daotai), which gives him attributes and skills.
namespace Womb {
constexpr int32_t levelCaps[] = {20, 20, 30, 40, 50};  // the index is the number of rebirths

// Re-rolls replace a partner's aptitudes by random ones. With each of these grades the player can
// choose one more aptitude that re-rolls will always bring.
constexpr int32_t gradesWithChoice[] = {4, 6, 7};

// Washing draws the values of a partner's aptitudes again. After this many washes the player can
// undo them, and gets all of them back for free. The first time this costs nothing, later a pill
// for every ten washes.
constexpr int32_t leastWashed = 100;
constexpr int32_t PillsToWashAnew(int32_t washed) {
  return (washed + 9) / 10;
}

// The slots of a dao womb can be filled with divine wombs (shentai), which increase attributes.
// Most of them use the same formula. These are the ids in shentaiData of the exceptions.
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
