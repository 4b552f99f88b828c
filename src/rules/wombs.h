#pragma once

#include <cstddef>
#include <cstdint>

// A partner who was reborn has a dao womb (daotai), which gives him attributes and skills.
namespace Womb {
constexpr int32_t levelCaps[] = {20, 20, 30, 40, 50};  // the index is the number of rebirths

// Each partner has a grade, and some random attributes. At each of these grades, the player can
// choose one more attribute himself.
constexpr int32_t gradesWithChoice[] = {4, 6, 7};

// Washing a partner changes the values of his attributes at random. If the player doesn't like the
// result, he can start again after `leastWashed` washes: the values fall to their minimum, and he
// can repeat all these washes for free. The first new start of a partner is free, and each later
// one costs PillsToWashAnew pills.
constexpr int32_t leastWashed = 100;
constexpr int32_t PillsToWashAnew(int32_t washed) {
  return (washed + 9) / 10;
}

// Ids of divine wombs (shentai) whose effect is computed in a different way from that of the
// others.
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
