#pragma once

#include "protocol/palace.h"
#include "rules/palace.h"
#include "sandbox/GameServer.h"

GameServerMessage::TocUpdateDaoChangInfo& PalaceOf(const Player& player);

// Returns a building of the player's palace. Throws a Refusal if he hasn't built it.
GameServerMessage::BuildingInfo& BuildingOf(Visit& visit, int32_t id);
void RequireBuilding(Visit& visit, int32_t id);  // throws a Refusal if he hasn't built it
const GameServerMessage::BuildingInfo* FindBuilding(const Player& player, int32_t id);
const JIanZaoData& LevelOf(const CsvManager& tables,
                           const GameServerMessage::BuildingInfo& building);

constexpr int32_t ownPalace = -1;  // in messages, instead of the player's id

// Creates a message that changes one part of the palace on the client, for example
// PalacePart::Buildings. The caller then adds the changed buildings. To remove buildings instead,
// pass -PalacePart::Buildings.
GameServerMessage::TocUpdateDaoChangInfo ChangeOf(const Player& player, int32_t part);
void TellPatrol(Visit& visit);
