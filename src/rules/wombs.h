#pragma once

#include <cstddef>
#include <cstdint>

// The dao womb of a partner.
namespace Womb {
constexpr int32_t levelCaps[] = {20, 20, 30, 40, 50};  // by his rebirths

// Each of these grades lets the player choose one more of the aptitudes that he draws.
constexpr int32_t gradesWithChoice[] = {4, 6, 7};

// Washing them anew, once enough was washed, takes pills for a tenth of it.
constexpr int32_t leastWashed = 100;
constexpr int32_t PillsToWashAnew(int32_t washed) {
  return (washed + 9) / 10;
}

// What fills a slot, where it works otherwise than the rest.
enum Kind : int32_t { Attack = 101, Defence = 102, SixAttributes = 131 };

// Its slots for divine abilities. What filling one by chance takes, and after how many of that the
// player may choose.
constexpr size_t slots = 5;
constexpr int32_t firstLevelWithAbilities = 10;
constexpr int32_t expToFill = 500, coinsToFill = 100'000'000, crystalsToFill = 10;
constexpr int32_t fillingsPerChoice = 30;
constexpr int32_t expToRaise = 1000;
constexpr int32_t crystalsToExchange = 50;
}  // namespace Womb
