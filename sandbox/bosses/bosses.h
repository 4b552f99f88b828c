#pragma once

#include <span>

#include "protocol/dungeon.h"
#include "sandbox/GameServer.h"

struct BossData;

// The first of the players whom nobody plays: they hit shared bosses.
std::span<const Player> BossHunters(GameServer& server);
// The bosses with which they, and those after them, need help.
constexpr int32_t bossesInNeed[] = {2003, 2002, 2001, 2002, 2001};

// A boss that all players fight, as that player sees it.
GameServerMessage::BossInfo SharedBossFor(GameServer& server, const Player& player, int32_t id);

// The refusal of what is meant for players of another level or realm.
constexpr int32_t beyondHisReach = 1187;

const BossData& BossOf(const GameServer& server, int32_t id);
int32_t LevelOf(const Player& player);
