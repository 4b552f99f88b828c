#pragma once

#include "config/boss.h"

constexpr int fieldFightPrice = 50;  // in spirit stones

constexpr int FieldFightsToBuy(bool hasMonthCard, bool hasCardOfFate, bool isGuestOfFate) {
  return 15 + 5 * hasMonthCard + 5 * hasCardOfFate + 10 * isGuestOfFate;
}

// Whether a player may fight a boss of the field. A boss asks for a realm, or else for one of so
// many levels from its own on.
constexpr int levelsOfFieldBoss = 30;
inline bool IsFieldBossFor(const BossData& boss, int level, int realm) {
  if (boss.jingJieLv > 0) return realm >= boss.jingJieLv;
  return level >= boss.lv && level < boss.lv + levelsOfFieldBoss;
}
