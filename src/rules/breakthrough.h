#pragma once

#include "rules/realms.h"

// How much each realm of cultivation after the first adds to every attribute and every resistance
// of a hero.
constexpr int attributesPerRealm = 50, resistancePerRealm = 2;

// Returns whether the player pays with cultivation to rise from this realm to the next. Mortals
// always do. Immortals pay with immortal essence, and also with cultivation when they leave a great
// realm, which is a group of nine realms.
constexpr bool TakesCultivation(int realm) {
  return realm <= lastMortalRealm || realm % realmsOfOneName == 0;
}
