#pragma once

#include <cstdint>

// The player can exchange experience or coins for cultivation. His last exchanges cost the most.
constexpr int condensedCultivation = 10'000;
constexpr int64_t CondensingPrice(int tradesLeft, bool isForExperience) {
  const int step = tradesLeft >= 11 ? 1 : tradesLeft >= 9 ? 2 : tradesLeft >= 7 ? 3 : 4;
  return step * (isForExperience ? 10'000'000 : 20'000'000);
}
