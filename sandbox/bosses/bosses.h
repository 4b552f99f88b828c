#pragma once

#include <span>

#include "protocol/dungeon.h"
#include "sandbox/GameServer.h"

struct BossData;

// The strongest of the made-up players. They fight the bosses that all players share.
std::span<const Player> BossHunters(GameServer& server);
// The bosses for which made-up players call for help, one for each of the strongest.
constexpr int32_t bossesInNeed[] = {2003, 2002, 2001, 2002, 2001};

// A boss that all players fight, as that player sees it.
GameServerMessage::BossInfo SharedBossFor(GameServer& server, const Player& player, int32_t id);

// The error code for what is meant for players of another level or realm.
constexpr int32_t beyondHisReach = 1187;

const BossData& BossOf(const GameServer& server, int32_t id);
int32_t LevelOf(const Player& player);
