#pragma once

#include <algorithm>

// Limits the bag slots that the server sends, because panels create a widget for each.
inline int Slots(int told) {
  constexpr int most = 10'000;
  return std::clamp(told, 0, most);
}
