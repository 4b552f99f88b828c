#pragma once

// Nine realms share a great one. These are the first of theirs.
namespace GreatRealm {
constexpr int immortal = 73;         // 仙人
constexpr int trueImmortal = 91;     // 真仙
constexpr int goldenImmortal = 100;  // 金仙
constexpr int greatGolden = 109;     // 大罗金仙
}  // namespace GreatRealm
constexpr int realmsOfOneName = 9;
constexpr int GreatRealmOf(int realm) {  // from 1 on
  return (realm - 1) / realmsOfOneName + 1;
}

// Whoever stands above it has ascended.
constexpr int lastMortalRealm = GreatRealm::immortal - 1;

// The highest level of insight in that realm. Mortals understand only so much. Above them each
// breakthrough opens a level more, and ten of them each great realm.
constexpr int LastInsightIn(int realm) {
  constexpr int ofMortals = 155, levels = 10;
  const int above = realm > lastMortalRealm ? realm - lastMortalRealm : 0;
  return ofMortals + (levels * above + realmsOfOneName - 1) / realmsOfOneName;
}
