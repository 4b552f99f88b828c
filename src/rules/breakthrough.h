#pragma once

#include "rules/realms.h"

constexpr int attributesPerRealm = 50, resistancePerRealm = 2;

// Returns whether the step from this realm to the next one costs cultivation points. Immortals pay
// with immortal essence, and only every ninth step also costs them cultivation points.
constexpr bool TakesCultivation(int realm) {
  return realm <= lastMortalRealm || realm % realmsOfOneName == 0;
}
