#pragma once

#include <cstdint>

// Some people of the map condense experience or coins into cultivation. Whoever has few such trades
// left today pays more for each.
constexpr int condensedCultivation = 10'000;
constexpr int64_t CondensingPrice(int tradesLeft, bool isForExperience) {
  const int step = tradesLeft >= 11 ? 1 : tradesLeft >= 9 ? 2 : tradesLeft >= 7 ? 3 : 4;
  return step * (isForExperience ? 10'000'000 : 20'000'000);
}
