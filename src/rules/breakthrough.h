#pragma once

#include "rules/realms.h"

// How much each realm after the first adds to every attribute and every resistance of a hero.
constexpr int attributesPerRealm = 50, resistancePerRealm = 2;

// Returns whether the breakthrough out of this realm costs cultivation. For mortals it always does.
// Immortals pay with immortal essence, and also with cultivation when they leave a great realm.
constexpr bool TakesCultivation(int realm) {
  return realm <= lastMortalRealm || realm % realmsOfOneName == 0;
}
