#pragma once

#include "rules/sharedbosses.h"

// A range of ids for the bosses of one kind. The ids tell the client how to request a fight, and
// which panel shows the boss.
struct BossIds {
  int first, last;
  constexpr bool Contain(int boss) const { return boss >= first && boss <= last; }
};
constexpr BossIds helpBosses{2000, 2999};    // for which players call for help
constexpr BossIds mentorBosses{6000, 6999};  // for a master and his pupil
constexpr BossIds coupleBosses{7000, 7999};  // for husband and wife
constexpr BossIds heavenlyDogs{firstDog, lastDog};
constexpr BossIds thunderclouds{9001, 9999};
constexpr BossIds sectGuardians{10001, 10999};  // in a sect's forbidden ground
constexpr BossIds newYearBeasts{13001, 13999};
constexpr BossIds snowMonsters{18001, 18003};
