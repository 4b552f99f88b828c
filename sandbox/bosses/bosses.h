#pragma once

#include <span>

#include "protocol/dungeon.h"
#include "sandbox/GameServer.h"

struct BossData;

// Returns the three strongest simulated players, who also attack the bosses that all players share.
std::span<const Player> BossHunters(GameServer& server);
// The bosses that the five strongest simulated players need help with, one for each.
constexpr int32_t bossesInNeed[] = {2003, 2002, 2001, 2002, 2001};

// Returns a boss that all players fight together, with this player's damage and rewards.
GameServerMessage::BossInfo SharedBossFor(GameServer& server, const Player& player, int32_t id);

// The error code when the player's level or realm is too low for a boss.
constexpr int32_t beyondHisReach = 1187;

const BossData& BossOf(const GameServer& server, int32_t id);
int32_t LevelOf(const Player& player);
