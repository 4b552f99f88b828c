#pragma once

#include "protocol/palace.h"
#include "rules/palace.h"
#include "sandbox/GameServer.h"

// What the topics of a player's palace share: its state, its buildings, and how the client is told
// of them.

GameServerMessage::TocUpdateDaoChangInfo& PalaceOf(const Player& player);

// Returns a building of the player's. Refuses when he hasn't got it.
GameServerMessage::BuildingInfo& BuildingOf(Visit& visit, int32_t id);
// nullptr while it isn't built.
const GameServerMessage::BuildingInfo* FindBuilding(const Player& player, int32_t id);
const JIanZaoData& LevelOf(const CsvManager& tables,
                           const GameServerMessage::BuildingInfo& building);

// Begins the push for a change of one PalacePart, which the caller then fills in. A negative part
// tells that something is gone.
GameServerMessage::TocUpdateDaoChangInfo NewsOf(const Player& player, int32_t part);
void TellPatrol(Visit& visit);
