#pragma once

#include "protocol/palace.h"
#include "rules/palace.h"
#include "sandbox/GameServer.h"

// What the topics of a player's palace share: its state, its buildings, and how he hears of them.

GameServerMessage::TocUpdateDaoChangInfo& PalaceOf(const Player& player);

// Refuses a building that he hasn't got.
GameServerMessage::BuildingInfo& BuildingOf(Visit& visit, int32_t id);
// None while it isn't built.
const GameServerMessage::BuildingInfo* FindBuilding(const Player& player, int32_t id);
const JIanZaoData& LevelOf(const CsvManager& tables,
                           const GameServerMessage::BuildingInfo& building);

// Tells that a PalacePart has changed, once it is filled in. What is gone comes with a minus.
GameServerMessage::TocUpdateDaoChangInfo NewsOf(const Player& player, int32_t part);
void TellPatrol(Visit& visit);
