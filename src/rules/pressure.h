#pragma once

#include <algorithm>

// If one of two fighters has no realm of cultivation, their levels count instead: a defender with a
// higher level than the attacker is harder to hit and to hurt. Each bonus grows by perLevel for
// every level between them, but the first `from` levels don't count. The bonuses are in
// thousandths, except for the resistance against being stunned and the like.
namespace Pressure {
struct Gain {
  int perLevel, from = 0;
  constexpr int Of(int lead) const { return perLevel * std::max(0, lead - from); }
};
constexpr Gain toughness{10}, criticalGuard{25}, dodge{5, 10}, resistance{8, 20};
}  // namespace Pressure
