#pragma once

// A player rises from realm to realm, beginning with 1. Nine realms form a great realm. These are
// the first realms of some great realms.
namespace GreatRealm {
constexpr int infantSoul = 28;       // 元婴
constexpr int splitSpirit = 46;      // 分神
constexpr int immortal = 73;         // 仙人
constexpr int trueImmortal = 91;     // 真仙
constexpr int goldenImmortal = 100;  // 金仙
constexpr int greatGolden = 109;     // 大罗金仙
}  // namespace GreatRealm
constexpr int realmsOfOneName = 9;
constexpr int GreatRealmOf(int realm) {  // from 1
  return (realm - 1) / realmsOfOneName + 1;
}

// Players above this realm have ascended to the immortal world.
constexpr int lastMortalRealm = GreatRealm::immortal - 1;

// Returns the highest level of insight (yueli) that a player can reach in this realm.
constexpr int LastInsightIn(int realm) {
  constexpr int ofMortals = 155, levels = 10;
  const int above = realm > lastMortalRealm ? realm - lastMortalRealm : 0;
  return ofMortals + (levels * above + realmsOfOneName - 1) / realmsOfOneName;
}
