#pragma once

#include <cstdint>

// The player bets on a trigram. Result + bet is the prize's row in suanguaData.
namespace Fortune {
enum Result : int32_t { Missed = 1000, Opposite = 1010, Hit = 1020 };

constexpr int32_t trigrams = 8, inARow = 10;
constexpr Result Of(int32_t bet, int32_t drawn) {
  const int32_t apart = drawn < bet ? bet - drawn : drawn - bet;
  return apart == 0 ? Hit : apart == trigrams / 2 ? Opposite : Missed;
}
}  // namespace Fortune
