/*
 * Prices and limits field boss fights, and matches bosses to players.
 */
#pragma once

#include "config/boss.h"

constexpr int fieldFightPrice = 50;  // in spirit stones

constexpr int FieldFightsToBuy(bool hasMonthCard, bool hasCardOfFate, bool isGuestOfFate) {
  return 15 + 5 * hasMonthCard + 5 * hasCardOfFate + 10 * isGuestOfFate;
}

constexpr int levelsOfFieldBoss = 30;
// A boss with a realm ignores the level; otherwise, lv 60 suits levels 60 to 89.
inline bool IsFieldBossFor(const BossData& boss, int level, int realm) {
  if (boss.jingJieLv > 0) return realm >= boss.jingJieLv;
  return level >= boss.lv && level < boss.lv + levelsOfFieldBoss;
}
