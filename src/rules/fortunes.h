#pragma once

#include <cstdint>

// The player bets on one of eight trigrams, then the fortune-teller draws one. The prize stands in
// the row of suanguaData whose id is the Result plus the trigram that the player has bet on.
namespace Fortune {
enum Result : int32_t { Missed = 1000, Opposite = 1010, Hit = 1020 };

constexpr int32_t trigrams = 8, inARow = 10;
constexpr Result Of(int32_t bet, int32_t drawn) {
  const int32_t apart = drawn < bet ? bet - drawn : drawn - bet;
  return apart == 0 ? Hit : apart == trigrams / 2 ? Opposite : Missed;
}
}  // namespace Fortune
