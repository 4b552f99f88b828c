#pragma once

#include "protocol/palace.h"
#include "rules/palace.h"
#include "sandbox/GameServer.h"

GameServerMessage::TocUpdateDaoChangInfo& PalaceOf(const Player& player);

// Returns a building of the player's palace. Throws a Refusal if he hasn't built it.
GameServerMessage::BuildingInfo& BuildingOf(Visit& visit, int32_t id);
const GameServerMessage::BuildingInfo* FindBuilding(const Player& player, int32_t id);
const JIanZaoData& LevelOf(const CsvManager& tables,
                           const GameServerMessage::BuildingInfo& building);

constexpr int32_t ownPalace = -1;  // in messages, instead of the player's id

void TellChange(Visit& visit, int32_t part, GameServerMessage::TocUpdateDaoChangInfo change);
// The `part` for TellChange if something was removed from it.
constexpr int32_t RemovedFrom(int32_t part) {
  return -part;
}
void TellPatrol(Visit& visit);
