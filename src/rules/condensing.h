#pragma once

#include <cstdint>

// Some characters on the map exchange experience or coins for cultivation, a few times a day. The
// fewer exchanges are left that day, the more the next one costs.
constexpr int condensedCultivation = 10'000;
constexpr int64_t CondensingPrice(int tradesLeft, bool isForExperience) {
  const int step = tradesLeft >= 11 ? 1 : tradesLeft >= 9 ? 2 : tradesLeft >= 7 ? 3 : 4;
  return step * (isForExperience ? 10'000'000 : 20'000'000);
}
