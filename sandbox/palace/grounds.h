#pragma once

#include "protocol/palace.h"
#include "sandbox/GameServer.h"

struct JIanZaoData;

// What the topics of a player's palace share: its state, its buildings, and how he hears of them.

namespace Building {
enum : int32_t {
  Tower = 1001,
  Arena = 2001,
  Library = 3001,
  Smithy = 4001,
  Beasts = 5001,
  Mine = 6001,
  Peaches = 7001,
  Mirror = 8001,
  Immortals = 9001,
  Mansions = 17001,
  Passage = 23001
};
// They have a place of their own, beside the grid.
constexpr int32_t fixed[] = {Beasts, Peaches, Immortals, Passage};
}  // namespace Building

constexpr int32_t palaceYear = 4320;  // in seconds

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
