#pragma once

#include "rules/realms.h"

// What each realm of cultivation adds to every attribute and every resistance of a hero.
constexpr int attributesPerRealm = 50, resistancePerRealm = 2;

// Returns whether the next realm costs cultivation. Immortals usually pay with immortal essence
// instead.
constexpr bool TakesCultivation(int realm) {
  return realm <= lastMortalRealm || realm % realmsOfOneName == 0;
}
