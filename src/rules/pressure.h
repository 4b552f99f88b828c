#pragma once

#include <algorithm>

// If a fighter has no realm, a defender's higher level makes him harder to hurt.
namespace Pressure {
struct Gain {
  int perLevel, from = 0;  // the first `from` levels don't count
  constexpr int Of(int lead) const { return perLevel * std::max(0, lead - from); }
};
constexpr Gain toughness{10}, criticalGuard{25}, dodge{5, 10}, resistance{8, 20};
}  // namespace Pressure
