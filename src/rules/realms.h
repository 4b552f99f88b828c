#pragma once

// Nine realms make a great realm. These are the first realms of some great ones.
namespace GreatRealm {
constexpr int immortal = 73;         // 仙人
constexpr int trueImmortal = 91;     // 真仙
constexpr int goldenImmortal = 100;  // 金仙
constexpr int greatGolden = 109;     // 大罗金仙
}  // namespace GreatRealm
constexpr int realmsOfOneName = 9;
constexpr int GreatRealmOf(int realm) {  // from 1
  return (realm - 1) / realmsOfOneName + 1;
}

// Players above this realm have ascended.
constexpr int lastMortalRealm = GreatRealm::immortal - 1;

// The highest level of insight (yueli) in a realm. It is the same for all mortals. Above them it
// rises with each breakthrough, by ten levels in a great realm.
constexpr int LastInsightIn(int realm) {
  constexpr int ofMortals = 155, levels = 10;
  const int above = realm > lastMortalRealm ? realm - lastMortalRealm : 0;
  return ofMortals + (levels * above + realmsOfOneName - 1) / realmsOfOneName;
}
