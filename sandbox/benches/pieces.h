#pragma once

#include <functional>
#include <map>
#include <vector>

#include "config/item.h"
#include "rules/stones.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Helpers for requests that change equipment, or the parts of treasures (fabao).

// A price in items, coins and spirit stones. Charge takes all of it from the player, or refuses and
// takes nothing.
struct Price {
  std::vector<GameServerMessage::ItemInfo> items;
  int64_t coins = 0, stones = 0;
};
void Charge(Visit& visit, const Price& price);

// Calls `change` with the equipment, or the part of a treasure, that has this index. Then binds it
// to the player and sends its new state to the client. `charIndex` is the character who wears it,
// or 0 if it is in the bag. A part of a treasure only keeps changes of fields that such parts have.
using Piece = GameServerMessage::EquipInfo;
using Change = std::function<void(Piece& piece, const Inventory& kind)>;
void Work(Visit& visit, int32_t charIndex, int64_t index, const Change& change);
// Changes two pieces of equipment at once, so that one can inherit from the other. Each of them is
// bound and sent to the client.
struct PieceAt {
  int32_t charIndex = 0;
  int64_t index = 0;
};
void Pass(Visit& visit, PieceAt from, PieceAt to,
          const std::function<void(Piece& from, Piece& to, const Inventory& kindOfTo)>& pass);

// Returns the gems and souls in a piece of equipment and the stones that enhanced it: item ids with
// their counts. The player gets these items back, bound, when the equipment is smelted or sold.
std::map<int32_t, int32_t> StonesIn(const CsvManager& tables, const Piece& piece);
// Returns how many soul stones the player has spent to enhance a part of a treasure (fabao). He
// gets them back when he sells the part or takes it apart. The part must be in his bag.
GameServerMessage::ItemInfo SoulStonesIn(const Visit& visit, int64_t index);
// Finds equipment in the bag that the player no longer needs, because he wears something better.
// Only looks for equipment below `level`, and chooses that with the lowest level. Returns its
// index, or 0 if there is none.
int64_t OutgrownPiece(const Visit& visit, int32_t level);
// Refuses the request if the equipment isn't in the bag, is locked, or can't be taken apart.
void CheckTakingApart(const Visit& visit, int64_t index);
// Takes apart equipment that is in the bag. Gives the player the materials, and returns them.
std::vector<GameServerMessage::ItemInfo> TakeApart(Visit& visit, int64_t index);
// Turns `from` into `into`, as often as `times` says. Each time costs the player this many coins.
// Bound items are taken first, and the player gets bound items for them.
void Turn(Visit& visit, const GameServerMessage::ItemInfo& from,
          const std::vector<GameServerMessage::ItemInfo>& into, int32_t times, int64_t coins = 0);

// Draws `count` different skills from a pool, which is a row of the table proPoolData. Returns all
// of them if the pool has fewer.
std::vector<int32_t> DrawSkills(GameServer& server, int32_t pool, size_t count);
