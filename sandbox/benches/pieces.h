#pragma once

#include <functional>
#include <map>
#include <vector>

#include "config/item.h"
#include "rules/stones.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Helpers for requests that change equipment, or the parts of treasures (fabao).

// A price in items, coins and spirit stones. Charge takes all of it or nothing.
struct Price {
  std::vector<GameServerMessage::ItemInfo> items;
  int64_t coins = 0, stones = 0;
};
void Charge(Visit& visit, const Price& price);

// Changes equipment, binds it to the player and tells the client. `charIndex` is 0 for the bag.
using Piece = GameServerMessage::EquipInfo;
using Change = std::function<void(Piece& piece, const Inventory& kind)>;
void Work(Visit& visit, int32_t charIndex, int64_t index, const Change& change);
// Changes two pieces of equipment at once, so that one can inherit from the other.
struct PieceAt {
  int32_t charIndex = 0;
  int64_t index = 0;
};
void Pass(Visit& visit, PieceAt from, PieceAt to,
          const std::function<void(Piece& from, Piece& to, const Inventory& kindOfTo)>& pass);

// Returns what the player gets back when he sells this equipment: item ids with counts.
std::map<int32_t, int32_t> StonesIn(const CsvManager& tables, const Piece& piece);
// Returns how many soul stones were spent on this part of a treasure (fabao).
GameServerMessage::ItemInfo SoulStonesIn(const Visit& visit, int64_t index);
// Finds equipment below `level` that the player has outgrown. Returns its index, or 0.
int64_t OutgrownPiece(const Visit& visit, int32_t level);
// Leaves out equipment that was sold since the player chose it, because a fight's loot needed room.
// Refuses if none is left.
std::vector<int64_t> StillInBag(const Visit& visit, std::vector<int64_t> chosen);
// Refuses if the equipment isn't in the bag, is locked, or can't be taken apart.
void CheckTakingApart(const Visit& visit, int64_t index);
// Takes apart equipment from the bag. Returns the materials, which the player gets.
std::vector<GameServerMessage::ItemInfo> TakeApart(Visit& visit, int64_t index);
// Exchanges `from` for `into` this many times. Each time costs `coins`.
void Turn(Visit& visit, const GameServerMessage::ItemInfo& from,
          const std::vector<GameServerMessage::ItemInfo>& into, int32_t times, int64_t coins = 0);

// Draws up to `count` different skills from a row of the table proPoolData.
std::vector<int32_t> DrawSkills(GameServer& server, int32_t pool, size_t count);
