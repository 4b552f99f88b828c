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

using Slot = Shared<InventoryItem> CharacterData::*;

constexpr Slot gear[] = {
    &CharacterData::weaponInventoryItem,   &CharacterData::helmInventoryItem,
    &CharacterData::braceletInventoryItem, &CharacterData::necklaceInventoryItem,
    &CharacterData::ringInventoryItem,     &CharacterData::clothInventoryItem,
    &CharacterData::shoesInventoryItem,    &CharacterData::trousersInventoryItem};
constexpr Slot treasures[] = {&CharacterData::magicWeaponItem,
                              &CharacterData::magicWeaponPartItem01,
                              &CharacterData::magicWeaponPartItem02};

// Returns what the main character wears in these slots.
std::vector<InventoryItem*> Worn(std::span<const Slot> slots) {
  std::vector<InventoryItem*> worn;
  for (const Slot slot : slots)
    if (const auto& item = (*PlayerInfoForSocket::_instance->character01).*slot)
      worn.push_back(item.get());
  return worn;
}

float Sum(std::span<const Slot> slots, float InventoryItem::*spirit) {
  float sum = 0;
  for (const InventoryItem* item : Worn(slots)) sum += item->*spirit;
  return sum;
}

float FullSpiritOf(const InventoryItem& item) {
  if (item.magicWeaponItem) return item.magicWeaponItem->GetDuJieLingLiMax();
  return float(item.magicWeaponPartItem ? item.GetFabaoPartDuJieLingLi()
                                        : item.GetDuJieLingQiZhi());
}

void FillWithSpirit(std::span<const Slot> slots) {
  for (InventoryItem* item : Worn(slots))
    item->lingliValue = item->lingliValueMax = FullSpiritOf(*item);
}

// The 81 thunderbolts of a storm have a total force of 4 million, and each is `growth` times as
// strong as the one before. Returns the force of the first, from the sum of a geometric series.
float FirstBolt(float growth) {
  constexpr float sumOfBolts = 4'000'000;
  constexpr int bolts = 81;
  return (1 - growth) * sumOfBolts / (1 - std::pow(growth, float(bolts)));
}

}  // namespace

// Prepares a tribulation, a thunderstorm that the player must survive to reach the next realm.
void LocalThunder::Init() {
  FillWithSpirit(gear);
  FillWithSpirit(treasures);
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  playerLingli = player.ComputDuJieLingLi();
  startValue = FirstBolt(Prorate);
  // Bad karma (yeli) adds to the damage. It grows with each realm, and luck reduces it.
  constexpr int karmaPerRealm = 40;
  constexpr float karmaPerLuck = 0.5f;
  const float luck = player.character01->battleProperty._lucky;
  playeryeli = player.jingjieLevel * karmaPerRealm - int(luck * karmaPerLuck);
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
  for (InventoryItem* item : Worn(treasures)) {
    const float taken = std::min(dmg, item->lingliValue);
    item->lingliValue -= taken;
    dmg -= taken;
  }
}

// Lets evil energy (shaqi) attack the player's equipment. Each piece that can't resist it loses 1%
// of its spirit force. Returns the names of these pieces.
std::string LocalThunder::ShaQiRuQin() const {
  constexpr Slot slots[] = {
      &CharacterData::necklaceInventoryItem, &CharacterData::braceletInventoryItem,
      &CharacterData::ringInventoryItem,     &CharacterData::helmInventoryItem,
      &CharacterData::clothInventoryItem,    &CharacterData::trousersInventoryItem,
      &CharacterData::shoesInventoryItem,    &CharacterData::weaponInventoryItem,
      &CharacterData::magicWeaponItem,       &CharacterData::magicWeaponPartItem01};
  std::vector<std::string> names;
  for (InventoryItem* item : Worn(slots))
    if (item->LiuShiLingLiForShaQi(shaqiValue)) names.push_back(item->invetory->equipTypeName);
  return fmt::format("{}", fmt::join(names, "、"));
}
