#pragma once

// Whoever stands above it has ascended.
constexpr int lastMortalRealm = 72;

// The highest level of insight in that realm. Mortals understand only so much. Above them each
// breakthrough opens a level more, and ten of them each great realm.
constexpr int LastInsightIn(int realm) {
  constexpr int ofMortals = 155, realmsOfOneName = 9, levels = 10;
  const int above = realm > lastMortalRealm ? realm - lastMortalRealm : 0;
  return ofMortals + (levels * above + realmsOfOneName - 1) / realmsOfOneName;
}
