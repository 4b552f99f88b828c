#pragma once

#include <span>

#include "protocol/dungeon.h"
#include "sandbox/GameServer.h"

struct BossData;

// Returns the three strongest simulated players. They take part in fights against the bosses that
// all players share.
std::span<const Player> BossHunters(GameServer& server);
// The ids of the bosses that the five strongest simulated players need help with. The first one
// belongs to the strongest player.
constexpr int32_t bossesInNeed[] = {2003, 2002, 2001, 2002, 2001};

// Returns the state of a boss that all players fight together. It also contains the given player's
// own damage and the rewards that he has claimed.
GameServerMessage::BossInfo SharedBossFor(GameServer& server, const Player& player, int32_t id);

// The error code when the player's level or his realm of cultivation is too low for a boss.
constexpr int32_t beyondHisReach = 1187;

const BossData& BossOf(const GameServer& server, int32_t id);
int32_t LevelOf(const Player& player);
