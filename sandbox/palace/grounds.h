#pragma once

#include "protocol/palace.h"
#include "rules/palace.h"
#include "sandbox/GameServer.h"

// Declarations for the files of this folder: functions for the player's palace and its buildings,
// and for messages about them.

GameServerMessage::TocUpdateDaoChangInfo& PalaceOf(const Player& player);

// Returns a building of the player's palace. Throws a Refusal if he hasn't built it.
GameServerMessage::BuildingInfo& BuildingOf(Visit& visit, int32_t id);
// Returns a building of the player's palace, or nullptr if he hasn't built it.
const GameServerMessage::BuildingInfo* FindBuilding(const Player& player, int32_t id);
const JIanZaoData& LevelOf(const CsvManager& tables,
                           const GameServerMessage::BuildingInfo& building);

// Creates the message that tells the client of a change in one part of the palace. `part` is a
// PalacePart, and the caller adds the data that has changed. If `part` is negative, the client
// removes this data.
GameServerMessage::TocUpdateDaoChangInfo NewsOf(const Player& player, int32_t part);
void TellPatrol(Visit& visit);
