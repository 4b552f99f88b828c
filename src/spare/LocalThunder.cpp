#include "spare/LocalThunder.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <span>

#include "config/item.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/MagicWeaopnItem.h"
#include "protocol/contest.h"

namespace {

using Place = Shared<InventoryItem> CharacterData::*;

constexpr Place gear[] = {
    &CharacterData::weaponInventoryItem,   &CharacterData::helmInventoryItem,
    &CharacterData::braceletInventoryItem, &CharacterData::necklaceInventoryItem,
    &CharacterData::ringInventoryItem,     &CharacterData::clothInventoryItem,
    &CharacterData::shoesInventoryItem,    &CharacterData::trousersInventoryItem};
constexpr Place treasures[] = {&CharacterData::magicWeaponItem,
                               &CharacterData::magicWeaponPartItem01,
                               &CharacterData::magicWeaponPartItem02};

std::vector<InventoryItem*> Worn(std::span<const Place> places) {
  std::vector<InventoryItem*> worn;
  for (const Place place : places)
    if (const auto& it = (*PlayerInfoForSocket::_instance->character01).*place)
      worn.push_back(it.get());
  return worn;
}

float Sum(std::span<const Place> places, float InventoryItem::*spirit) {
  float sum = 0;
  for (const InventoryItem* it : Worn(places)) sum += it->*spirit;
  return sum;
}

float SpiritOf(const InventoryItem& it) {
  if (it.magicWeaponItem) return it.magicWeaponItem->GetDuJieLingLiMax();
  return float(it.magicWeaponPartItem ? it.GetFabaoPartDuJieLingLi() : it.GetDuJieLingQiZhi());
}

}  // namespace

void LocalThunder::Init() {
  const auto fill = [](std::span<const Place> places) {
    for (InventoryItem* it : Worn(places)) it->lingliValue = it->lingliValueMax = SpiritOf(*it);
  };
  fill(gear);
  fill(treasures);
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  playerLingli = player.ComputDuJieLingLi();
  constexpr float sumOfBolts = 4'000'000;
  constexpr int bolts = 81;
  startValue = (1 - Prorate) * sumOfBolts / (1 - std::pow(Prorate, float(bolts)));
  playeryeli = player.jingjieLevel * 40 - int(player.character01->battleProperty._lucky * 0.5f);
  Log::Info("初始值：{}", startValue);
  Log::Info("玩家的业力：{}", playeryeli);
  Log::Info("玩家的总抗性：{}", player.character01->GetAllKangXing());
}

float LocalThunder::ComputeAllLingQi(bool dangqian) {
  return Sum(gear, dangqian ? &InventoryItem::lingliValue : &InventoryItem::lingliValueMax);
}

float LocalThunder::ComputeMagicWeaponAllLingQi(bool dangqian) {
  return Sum(treasures, dangqian ? &InventoryItem::lingliValue : &InventoryItem::lingliValueMax);
}

int LocalThunder::getAvgEquipCount(const GameServerMessage::DuJieMemInfo* memInfo) {
  if (!memInfo || memInfo->equipIDs.empty()) return 0;
  const std::span ids = memInfo->equipIDs;  // the weapon comes first, treasures may follow
  const auto others = ids.first(std::min(ids.size(), std::size(gear))).subspan(1);
  return int(std::ranges::count_if(others, [](int id) { return id > 0; }));
}

void LocalThunder::ReduceLingLiForMaigc(float dmg) {
  for (InventoryItem* it : Worn(treasures)) {
    const float taken = std::min(dmg, it->lingliValue);
    it->lingliValue -= taken;
    dmg -= taken;
  }
}

std::string LocalThunder::ShaQiRuQin() const {
  constexpr Place places[] = {
      &CharacterData::necklaceInventoryItem, &CharacterData::braceletInventoryItem,
      &CharacterData::ringInventoryItem,     &CharacterData::helmInventoryItem,
      &CharacterData::clothInventoryItem,    &CharacterData::trousersInventoryItem,
      &CharacterData::shoesInventoryItem,    &CharacterData::weaponInventoryItem,
      &CharacterData::magicWeaponItem,       &CharacterData::magicWeaponPartItem01};
  std::vector<std::string> names;
  for (InventoryItem* it : Worn(places))
    if (it->LiuShiLingLiForShaQi(shaqiValue)) names.push_back(it->invetory->equipTypeName);
  return fmt::format("{}", fmt::join(names, "、"));
}
