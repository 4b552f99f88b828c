#pragma once

#include <cstddef>
#include <cstdint>

// The dao womb of a partner.
namespace Womb {
constexpr int32_t levelCaps[] = {20, 20, 30, 40, 50};  // by the number of the partner's rebirths

// At each of these grades the player may choose one more of the aptitudes that the next draw
// brings.
constexpr int32_t gradesWithChoice[] = {4, 6, 7};

// The washing of the aptitudes can be undone, once they were washed so often. That costs a pill for
// each ten times, and gives all the washes back for free.
constexpr int32_t leastWashed = 100;
constexpr int32_t PillsToWashAnew(int32_t washed) {
  return (washed + 9) / 10;
}

// The kinds of divine womb (ids of shentaiData) that have an effect of their own.
enum Kind : int32_t { Attack = 101, Defence = 102, SixAttributes = 131 };

// The slots for divine abilities. Filling one brings a random ability; after so many of them the
// player may choose one himself.
constexpr size_t slots = 5;
constexpr int32_t firstLevelWithAbilities = 10;
constexpr int32_t expToFill = 500, coinsToFill = 100'000'000, crystalsToFill = 10;
constexpr int32_t fillingsPerChoice = 30;
constexpr int32_t expToRaise = 1000;
constexpr int32_t crystalsToExchange = 50;
}  // namespace Womb
