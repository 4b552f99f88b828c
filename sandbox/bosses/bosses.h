#pragma once

#include <span>

#include "protocol/dungeon.h"
#include "sandbox/GameServer.h"

struct BossData;

// Returns the three strongest computer-controlled players, who help others against bosses.
std::span<const Player> BossHunters(GameServer& server);
// Each of the five strongest computer-controlled players needs help with one of these bosses.
constexpr int32_t bossesInNeed[] = {2003, 2002, 2001, 2002, 2001};

// Shows the player's new name in the damage rankings of the bosses that all players fight together.
void RenameInRankings(GameServer& server, const Player& player);
GameServerMessage::BossInfo SharedBossFor(GameServer& server, const Player& player, int32_t id);

// The error code when the player's level or realm is too low for a boss.
constexpr int32_t beyondHisReach = 1187;

const BossData& BossOf(const GameServer& server, int32_t id);
int32_t LevelOf(const Player& player);
