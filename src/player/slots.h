#pragma once

#include <algorithm>

// How many slots a bag has, as the server tells it. Each of them is a cell on some screen.
inline int Slots(int told) {
  constexpr int most = 10'000;
  return std::clamp(told, 0, most);
}
