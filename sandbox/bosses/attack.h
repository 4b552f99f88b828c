#pragma once

#include "protocol/dungeon.h"

class GameServer;
class Visit;
struct BossData;
struct CombatPoint;
struct Monster;

// A fight against a boss of which so many hit points are left, and what it brought the player.
struct BossFight {
  GameServerMessage::TocFight record;
  GameServerMessage::TocFightReward won, taking;
  int64_t damage = 0;
};
struct BossTerms {
  int64_t full = 0;  // when it has more hit points than the table says
  bool isRewarded = true;
  float strength = 1;  // of the player's blows
  int64_t bonus = 0;   // what each attack costs it besides
  bool canFall = true;
};
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms = {});

// Whoever takes part in a fight against a boss gets a tenth of what a victory brings. Who is far
// too weak for it learns less from being there.
double ShareOfTaking(const Visit& visit, const CombatPoint& point);

// What a fight took from a boss. One that heals itself may have lost more than it had, and live.
int64_t DamageOf(const GameServerMessage::TocFight& fight, int64_t left);

const Monster& MonsterOf(const GameServer& server, const BossData& boss);  // who is fought as it
int64_t FullHp(const GameServer& server, const BossData& boss);
