#pragma once

#include "protocol/palace.h"
#include "rules/palace.h"
#include "sandbox/GameServer.h"

GameServerMessage::TocUpdateDaoChangInfo& PalaceOf(const Player& player);

// Returns a building of the player's palace. Throws a Refusal if he hasn't built it.
GameServerMessage::BuildingInfo& BuildingOf(Visit& visit, int32_t id);
// Returns a building of the player's palace, or nullptr if he hasn't built it.
const GameServerMessage::BuildingInfo* FindBuilding(const Player& player, int32_t id);
const JIanZaoData& LevelOf(const CsvManager& tables,
                           const GameServerMessage::BuildingInfo& building);

// Creates a message about one PalacePart. A negative `part` makes the client remove its data.
GameServerMessage::TocUpdateDaoChangInfo NewsOf(const Player& player, int32_t part);
void TellPatrol(Visit& visit);
