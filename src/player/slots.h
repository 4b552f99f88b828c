#pragma once

#include <algorithm>

// The number of a bag's slots, as the server tells it, within reason: some screen makes a cell for
// each of them.
inline int Slots(int told) {
  constexpr int most = 10'000;
  return std::clamp(told, 0, most);
}
