#pragma once

#include "protocol/dungeon.h"

class GameServer;
class Visit;
struct BossData;
struct CombatPoint;
struct Monster;

// The result of a fight against a boss. `won` is the reward for defeating it, and `taking` the
// reward for taking part.
struct BossFight {
  GameServerMessage::TocFight record;
  GameServerMessage::TocFightReward won, taking;
  int64_t damage = 0;
};
struct BossTerms {
  int64_t full = 0;  // hit points of an unhurt boss, if higher than in the table
  bool isRewarded = true;
  float strength = 1;  // factor for the player's damage
  int64_t bonus = 0;   // extra damage, once in each fight
  bool canFall = true;
};
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms = {});

// Returns the smallest reward for taking part in a fight against a boss, as a share of the reward
// for a victory. It is a tenth, or less if the player's level is below the boss's.
double ShareOfTaking(const Visit& visit, const CombatPoint& point);

// Returns the damage that a fight has done to a boss. `left` is how many hit points he had before.
// If he has survived, the result is always less than `left`, even if he has healed himself and
// taken more damage than that.
int64_t DamageOf(const GameServerMessage::TocFight& fight, int64_t left);

// Returns the table row with the boss's stats in fights, such as its level and hit points.
const Monster& MonsterOf(const GameServer& server, const BossData& boss);
int64_t FullHp(const GameServer& server, const BossData& boss);
