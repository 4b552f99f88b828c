#pragma once

#include <cstdint>

// In this game, the player bets on a number from 1 to 8, and then one of the eight is drawn. The id
// of his prize in the table suanguaData is the Result plus the number on which he has bet.
namespace Fortune {
enum Result : int32_t { Missed = 1000, Opposite = 1010, Hit = 1020 };

constexpr int32_t trigrams = 8, inARow = 10;
constexpr Result Of(int32_t bet, int32_t drawn) {
  const int32_t apart = drawn < bet ? bet - drawn : drawn - bet;
  return apart == 0 ? Hit : apart == trigrams / 2 ? Opposite : Missed;
}
}  // namespace Fortune
