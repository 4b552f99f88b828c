#pragma once

#include <algorithm>

// These values help a defender whose level is higher than the attacker's. They don't count if both
// fighters have a realm (a rank of cultivation), because then the game compares the realms.
namespace Pressure {
struct Gain {
  int perLevel, from = 0;  // the first `from` levels don't count
  constexpr int Of(int lead) const { return perLevel * std::max(0, lead - from); }
};
constexpr Gain toughness{10}, criticalGuard{25}, dodge{5, 10}, resistance{8, 20};
}  // namespace Pressure
