#pragma once

#include <algorithm>

// `told` is the number of bag slots that the server has sent. Returns it, but never more than
// 10,000, because panels create a widget for each slot.
inline int Slots(int told) {
  constexpr int most = 10'000;
  return std::clamp(told, 0, most);
}
