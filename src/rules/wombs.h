#pragma once

#include <cstddef>
#include <cstdint>

// A partner who was reborn has a dao womb (daotai), which gives him attributes and skills.
namespace Womb {
constexpr int32_t levelCaps[] = {20, 20, 30, 40, 50};  // the index is the number of rebirths

// At each of these grades of a partner, the player can choose one more of his attributes himself.
constexpr int32_t gradesWithChoice[] = {4, 6, 7};

// Washing a partner changes the values of his attributes at random. After `leastWashed` washes, the
// player can start again: the values fall to their minimum, and he can repeat all washes for free.
// A partner's first new start is free, and each later one costs PillsToWashAnew pills.
constexpr int32_t leastWashed = 100;
constexpr int32_t PillsToWashAnew(int32_t washed) {
  return (washed + 9) / 10;
}

// Ids of the divine wombs (shentai) whose effect isn't computed in the usual way.
enum Kind : int32_t { Attack = 101, Defence = 102, SixAttributes = 131 };

// A partner has five slots for divine wombs. The player fills a slot with a random one, and can
// fill it again later. After every 30 fillings he can choose one himself.
constexpr size_t slots = 5;
constexpr int32_t firstLevelWithAbilities = 10;
constexpr int32_t expToFill = 500, coinsToFill = 100'000'000, crystalsToFill = 10;
constexpr int32_t fillingsPerChoice = 30;
constexpr int32_t expToRaise = 1000;
constexpr int32_t crystalsToExchange = 50;
}  // namespace Womb
