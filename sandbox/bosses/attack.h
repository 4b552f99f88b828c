#pragma once

#include "protocol/dungeon.h"

class GameServer;
class Visit;
struct BossData;
struct CombatPoint;
struct Monster;

// `won` is the reward for a victory. The player gets `forTakingPart` even after a defeat.
struct BossFight {
  GameServerMessage::TocFight record;
  GameServerMessage::TocFightReward won, forTakingPart;
  int64_t damage = 0;
};
struct BossTerms {
  int64_t fullHp = 0;  // hit points of an unhurt boss, if higher than in the table
  bool isRewarded = true;
  float damageFactor = 1;
  int64_t extraDamage = 0;  // once in each fight
  bool canFall = true;
};
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms = {});

// Returns the share of a boss's reward that the player gets even if his attack does no damage.
double LeastShareOfReward(const Visit& visit, const CombatPoint& point);

// Returns the damage to a boss who had `left` hit points before the fight.
int64_t DamageOf(const GameServerMessage::TocFight& fight, int64_t left);

const Monster& MonsterOf(const GameServer& server, const BossData& boss);
int64_t FullHp(const GameServer& server, const BossData& boss);
