#pragma once

#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "sandbox/Visit.h"

// Returns whether the item can't be traded. Treasures (fabao), in the other bag, are always bound.
inline bool IsBound(const Player& player, int64_t index) {
  const GameServerMessage::TocPackageAll& bags = *player.bags;
  const auto isFree = [index](const auto& item) {
    return item.index == index && item.bindFlag == Binding::Unbound;
  };
  return std::ranges::none_of(bags.Equips, isFree) && std::ranges::none_of(bags.Items, isFree) &&
         std::ranges::none_of(bags.BaoShis, isFree) &&
         std::ranges::none_of(bags.skillBooks, isFree);
}

// The greatest number of pieces of equipment, or of treasures, that fit into one message.
constexpr size_t mostPieces = 200;

// Copies as many pieces as fit into the message. Returns the position of the next one in the bag.
template <class Piece>
size_t AddPieces(std::vector<Piece>& message, const std::vector<Piece>& bag, size_t from) {
  const size_t end = std::min(from + mostPieces, bag.size());
  message.assign(bag.begin() + std::ptrdiff_t(from), bag.begin() + std::ptrdiff_t(end));
  return end;
}

// Sends the equipment from the position `from` on, in as many messages as it needs.
template <class Piece>
void PushPieces(Visit& visit, const std::vector<Piece>& bag, size_t from,
                std::vector<Piece> GameServerMessage::TocUpdatePackageMul::*part) {
  while (from < bag.size()) {
    GameServerMessage::TocUpdatePackageMul push;
    push.Updatetype = GameServerMessage::VQPACKAGEUPDATETYPE_UPDATE;
    from = AddPieces(push.*part, bag, from);
    visit.Push(push);
  }
}
