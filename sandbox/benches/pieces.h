#pragma once

#include <functional>
#include <map>
#include <vector>

#include "config/item.h"
#include "protocol/ids.h"
#include "rules/stones.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Helpers for requests that change equipment, or the parts of treasures (fabao).

struct Price {
  std::vector<GameServerMessage::ItemInfo> items;
  int64_t coins = 0, spiritStones = 0;
};
void Charge(Visit& visit, const Price& price);

using Piece = GameServerMessage::EquipInfo;
// The parameters of a request. Their meaning depends on the type of the request.
using Numbers = const std::vector<int32_t>&;
using Change = std::function<void(Piece& piece, const Inventory& kind)>;
void ChangePiece(Visit& visit, int32_t charIndex, int64_t index, const Change& change);
// Lets `change` edit the equipment that the request names. It also gets the request's parameters.
template <class Ask, class ChangeAsAsked>
void ChangePieceOf(Visit& visit, const Ask& ask, const ChangeAsAsked& change) {
  ChangePiece(visit, ask.charIndex, ask.index,
              [&](Piece& piece, const Inventory& kind) { change(visit, piece, kind, ask.params); });
}
// Lets `change` edit the equipment that the request names (`to`), and that from which it inherits.
// `wearerOfGiver` is the character who wears the latter, or 0.
template <class Ask, class ChangeBoth>
void ChangeHeirAndGiver(Visit& visit, const Ask& ask, int32_t wearerOfGiver,
                        const ChangeBoth& change) {
  if (ask.chuanChengEquipIndex == ask.index) throw Refusal{QuorinProto::RET_FAIL};
  ChangePiece(visit, wearerOfGiver, ask.chuanChengEquipIndex, [&](Piece& from, const Inventory&) {
    ChangePiece(visit, ask.charIndex, ask.index,
                [&](Piece& to, const Inventory& kindOfTo) { change(from, to, kindOfTo); });
  });
}

std::map<int32_t, int32_t> StonesIn(const CsvManager& tables, const Piece& piece);
std::vector<GameServerMessage::ItemInfo> StonesInAll(const CsvManager& tables,
                                                     const std::vector<Piece>& pieces);
GameServerMessage::ItemInfo SoulStonesIn(const Visit& visit, int64_t index);
int64_t OutgrownPiece(const Visit& visit, int32_t level);
// Leaves out equipment that was sold meanwhile to make room for loot. Refuses if none is left.
std::vector<int64_t> StillInBag(const Visit& visit, std::vector<int64_t> chosen);
void CheckTakingApart(const Visit& visit, int64_t index);
std::vector<GameServerMessage::ItemInfo> TakeApart(Visit& visit, int64_t index);
int32_t CountBound(const Visit& visit, int32_t id);
void ExchangeItems(Visit& visit, const GameServerMessage::ItemInfo& from,
                   const std::vector<GameServerMessage::ItemInfo>& into, int32_t times,
                   int64_t coins = 0);
std::vector<int32_t> DrawSkills(GameServer& server, int32_t pool, size_t count);
