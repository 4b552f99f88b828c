#pragma once

#include <cstdint>

// From some characters on the map the player can buy points of cultivation, a few times a day. He
// pays with experience or coins. The fewer purchases are left that day, the more the next one
// costs.
constexpr int condensedCultivation = 10'000;
constexpr int64_t CondensingPrice(int tradesLeft, bool isForExperience) {
  const int step = tradesLeft >= 11 ? 1 : tradesLeft >= 9 ? 2 : tradesLeft >= 7 ? 3 : 4;
  return step * (isForExperience ? 10'000'000 : 20'000'000);
}
