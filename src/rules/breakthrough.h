#pragma once

#include "rules/realms.h"

// What each realm adds to a hero, from the second one on.
constexpr int attributesPerRealm = 50, resistancePerRealm = 2;

// Mortals break through with cultivation. Immortals do it with essence, and need cultivation as
// well only at the end of a great realm.
constexpr bool TakesCultivation(int realm) {
  return realm <= lastMortalRealm || realm % realmsOfOneName == 0;
}
