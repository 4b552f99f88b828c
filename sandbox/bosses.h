#pragma once

#include <map>
#include <span>

#include "protocol/dungeon.h"
#include "sandbox/GameServer.h"

struct BossData;
struct Monster;

// The first of the players whom nobody plays: they hit shared bosses and have some that need help.
std::span<const Player> BossHunters(GameServer& server);
constexpr int32_t firstBossInNeed = 2003;  // the others' have the ids before it

// Who has hit a boss, and how hard in all.
struct Hitters {
  std::map<int32_t, std::pair<std::string, int64_t>> all;  // by the player

  void Add(int32_t actorID, const std::string& name, int64_t damage);
  int64_t Of(int32_t actorID) const;
  std::vector<GameServerMessage::WorldBossPaiHangBangInfo> Ranked() const;
};

// A fight against a boss of which so many hit points are left, and what it brought the player.
struct BossFight {
  GameServerMessage::TocFight record;
  GameServerMessage::TocFightReward won, taking;
  int64_t damage = 0;
};
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, bool isRewarded = true);

// What a fight took from a boss. One that heals itself may have lost more than it had, and live.
int64_t DamageOf(const GameServerMessage::TocFight& fight, int64_t left);

const BossData& BossOf(const GameServer& server, int32_t id);
int64_t FullHp(const GameServer& server, const BossData& boss);
int32_t LevelOf(const Player& player);
