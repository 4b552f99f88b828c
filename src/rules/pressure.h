#pragma once

#include <algorithm>

// Where realms don't count, a defender of a higher level has an advantage. It grows with each level
// of his lead, beyond the first `from` levels. In thousandths, except for the resistance against
// being controlled.
namespace Pressure {
struct Gain {
  int perLevel, from = 0;
  constexpr int Of(int lead) const { return perLevel * std::max(0, lead - from); }
};
constexpr Gain toughness{10}, criticalGuard{25}, dodge{5, 10}, resistance{8, 20};
}  // namespace Pressure
