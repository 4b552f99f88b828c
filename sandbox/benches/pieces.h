#pragma once

#include <functional>
#include <map>
#include <vector>

#include "config/item.h"
#include "rules/stones.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// What all work on gear and on treasures' parts has in common.

// What a piece of work costs. Charge takes all of it, or refuses and takes nothing.
struct Price {
  std::vector<GameServerMessage::ItemInfo> items;
  int64_t coins = 0, stones = 0;
};
void Charge(Visit& visit, const Price& price);

// Changes a piece, in the bag or on a character, binds it to the player and tells the client. When
// it is a part of a treasure, only the fields count that such parts have.
using Piece = GameServerMessage::EquipInfo;
using Change = std::function<void(Piece& piece, const Inventory& kind)>;
void Work(Visit& visit, int32_t charIndex, int64_t index, const Change& change);
// The same for two at once, of which one inherits from the other.
struct PieceAt {
  int32_t charIndex = 0;
  int64_t index = 0;
};
void Pass(Visit& visit, PieceAt from, PieceAt to,
          const std::function<void(Piece& from, Piece& to, const Inventory& kindOfTo)>& pass);

// What was put into a piece: gems, souls and the stones that enhanced it. All of it comes back when
// the piece is smelted or sold, and is bound, as the piece itself has been since then.
std::map<int32_t, int32_t> StonesIn(const CsvManager& tables, const Piece& piece);
// The same for a treasure's part in the bag, which is enhanced by one kind of stone.
GameServerMessage::ItemInfo SoulStonesIn(const Visit& visit, int64_t index);
// The index of the lowest piece in the bag, below that level, that the player has outgrown; 0 when
// there is none.
int64_t OutgrownPiece(const Visit& visit, int32_t level);
// Refuses a piece that isn't in the bag, that is locked, or that nobody can take apart.
void CheckTakingApart(const Visit& visit, int64_t index);
// Takes a piece of the bag apart, and gives what is left of it.
std::vector<GameServerMessage::ItemInfo> TakeApart(Visit& visit, int64_t index);
// Turns so many of an item into others, several times, at so many coins each time. Bound ones are
// taken first, and what is made of them is bound, too.
void Turn(Visit& visit, const GameServerMessage::ItemInfo& from,
          const std::vector<GameServerMessage::ItemInfo>& into, int32_t times, int64_t coins = 0);

// Draws so many different skills from a pool.
std::vector<int32_t> DrawSkills(GameServer& server, int32_t pool, size_t count);
