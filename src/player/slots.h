#pragma once

#include <algorithm>

// Limits the number of bag slots that the server sends, because some panels create a widget for
// each slot.
inline int Slots(int told) {
  constexpr int most = 10'000;
  return std::clamp(told, 0, most);
}
