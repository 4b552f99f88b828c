#pragma once

#include "rules/realms.h"

// What each realm after the first one adds.
constexpr int attributesPerRealm = 50, resistancePerRealm = 2;

// Immortals break through with essence, and at the end of a great realm with cultivation as well.
constexpr bool TakesCultivation(int realm) {
  return realm <= lastMortalRealm || realm % realmsOfOneName == 0;
}
