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

// Creates a message that changes one part of the palace on the client, for example
// PalacePart::Buildings. The caller then adds the changed buildings. To remove buildings instead,
// pass -PalacePart::Buildings.
GameServerMessage::TocUpdateDaoChangInfo NewsOf(const Player& player, int32_t part);
void TellPatrol(Visit& visit);
