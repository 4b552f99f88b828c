#pragma once

#include <functional>
#include <map>
#include <vector>

#include "config/item.h"
#include "rules/stones.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Helpers for requests that change equipment, or the parts of treasures (fabao).

// Charge takes the whole price or nothing.
struct Price {
  std::vector<GameServerMessage::ItemInfo> items;
  int64_t coins = 0, spiritStones = 0;
};
void Charge(Visit& visit, const Price& price);

using Piece = GameServerMessage::EquipInfo;
using Change = std::function<void(Piece& piece, const Inventory& kind)>;
// Lets `change` edit a piece of equipment, binds it to the player and tells the client. If `change`
// throws a Refusal, the equipment stays as it was. `charIndex` is the character who wears it, or 0
// if it is in the bag.
void ChangePiece(Visit& visit, int32_t charIndex, int64_t index, const Change& change);
struct PieceAt {
  int32_t charIndex = 0;
  int64_t index = 0;
};
// Lets `pass` edit two pieces of equipment at once, so that `to` can inherit from `from`.
void Pass(Visit& visit, PieceAt from, PieceAt to,
          const std::function<void(Piece& from, Piece& to, const Inventory& kindOfTo)>& pass);

// Returns the gems and souls in this equipment and the stones that were spent on enhancing it: item
// ids with counts. The player gets them back when the equipment is sold or melted down.
std::map<int32_t, int32_t> StonesIn(const CsvManager& tables, const Piece& piece);
// Returns the soul stones that were spent on enhancing this part of a treasure (fabao): the id of
// the item and how many.
GameServerMessage::ItemInfo SoulStonesIn(const Visit& visit, int64_t index);
// Finds equipment below `level` that the player no longer needs, because he wears something better.
// Returns the index of the piece with the lowest level, or 0.
int64_t OutgrownPiece(const Visit& visit, int32_t level);
// Leaves out equipment that was sold since the player chose it, because a fight's loot needed room.
// Refuses if none is left.
std::vector<int64_t> StillInBag(const Visit& visit, std::vector<int64_t> chosen);
void CheckTakingApart(const Visit& visit, int64_t index);
// Takes equipment apart and gives its materials to the player. Returns what he got.
std::vector<GameServerMessage::ItemInfo> TakeApart(Visit& visit, int64_t index);
// Returns how many bound items with this id the player has.
int32_t CountBound(const Visit& visit, int32_t id);
// Lets the player exchange the items `from` for the items `into`, as often as `times` says. `coins`
// is the price of each exchange.
void ExchangeItems(Visit& visit, const GameServerMessage::ItemInfo& from,
                   const std::vector<GameServerMessage::ItemInfo>& into, int32_t times,
                   int64_t coins = 0);

// Draws up to `count` different skills from a row of the table proPoolData.
std::vector<int32_t> DrawSkills(GameServer& server, int32_t pool, size_t count);
