#pragma once

#include "config/boss.h"

constexpr int fieldFightPrice = 50;  // in spirit stones

// How many fights may be bought each day.
constexpr int FieldFightsToBuy(bool hasMonthCard, bool hasCardOfFate, bool isGuestOfFate) {
  return 15 + 5 * hasMonthCard + 5 * hasCardOfFate + 10 * isGuestOfFate;
}

// Each boss in the field is for players of its realm, or of so many levels from its own on.
constexpr int levelsOfFieldBoss = 30;
inline bool IsFieldBossFor(const BossData& boss, int level, int realm) {
  if (boss.jingJieLv > 0) return realm >= boss.jingJieLv;
  return level >= boss.lv && level < boss.lv + levelsOfFieldBoss;
}
