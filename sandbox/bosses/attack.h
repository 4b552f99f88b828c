#pragma once

#include "protocol/dungeon.h"

class GameServer;
class Visit;
struct BossData;
struct CombatPoint;
struct Monster;

// The result of a fight against a boss: its record, what a victory won, what the player gets for
// taking part, and the damage that he did.
struct BossFight {
  GameServerMessage::TocFight record;
  GameServerMessage::TocFightReward won, taking;
  int64_t damage = 0;
};
struct BossTerms {
  int64_t full = 0;  // its hit points, when they are more than the table says
  bool isRewarded = true;
  float strength = 1;  // of the player's blows
  int64_t bonus = 0;   // damage that each attack does besides
  bool canFall = true;
};
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms = {});

// What the player gets for taking part in a fight against a boss, as a share of what a victory
// brings: a tenth, and less when he is far too weak for it.
double ShareOfTaking(const Visit& visit, const CombatPoint& point);

// The damage that a fight did to a boss with so many hit points left. A boss that heals itself may
// have lost more than it had, and live.
int64_t DamageOf(const GameServerMessage::TocFight& fight, int64_t left);

const Monster& MonsterOf(const GameServer& server, const BossData& boss);  // as which it fights
int64_t FullHp(const GameServer& server, const BossData& boss);
