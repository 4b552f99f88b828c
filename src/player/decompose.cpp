#include "player/decompose.h"

#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "player/InventoryItem.h"
#include "rules/divinegear.h"
#include "rules/forge.h"
#include "rules/gems.h"
#include "rules/goods.h"
#include "rules/inscriptions.h"
#include "rules/merging.h"
#include "rules/moulds.h"
#include "rules/specialeffects.h"

namespace {

// What the player gets each time he takes something apart.
struct Gain {
  int id = 0;
  int64_t count = 0, coins = 0;
};

// The souls of partners become friendship cards of the same quality, and coins.
Gain FromSouls(const Inventory& row) {
  constexpr int64_t coins[] = {5'000'000,  10'000'000,  20'000'000,
                               50'000'000, 250'000'000, 1'000'000'000};
  constexpr int firstCard = 19;  // 下品好人卡; those of higher qualities follow
  if (row.quality < 1 || row.quality > std::ssize(coins)) return {};
  return {firstCard + row.quality - 1, 100, coins[row.quality - 1]};
}

// Some items become several items of the next lower level. `idStep` lies between the ids of two
// levels. Items of level 1 can't be taken apart.
Gain ToLowerLevel(const Inventory& row, int idStep, int64_t count) {
  return row.lv < 2 ? Gain{} : Gain{row.id - idStep, count};
}

// Returns what the player gets when he takes apart an item of this kind.
Gain GainFrom(const Inventory& row) {
  constexpr int soulsPerExchange = 3;  // for one of the next level
  switch (row.InventoryType) {
    case InventoryType::Huobanlinghun:
      return FromSouls(row);
    case InventoryType::Jewel:
      return ToLowerLevel(row, /*idStep=*/1, Gems::perMerge);
    case InventoryType::Haorenka:
    case InventoryType::GuBaoLingChen:
      return ToLowerLevel(row, /*idStep=*/1, MergingOf(row).count);
    case InventoryType::LingPo:
      return ToLowerLevel(row, /*idStep=*/10, soulsPerExchange);
    case InventoryType::SkillBook:
      return {Goods::crystalShard, row.param1};
    case InventoryType::MagicWeapon: {  // two souls for each quality above the lowest
      const int quality = CsvManager::_instance->magicWeapon[row.id].quality;
      return {Goods::treasureSoul, 2 * (quality - 1)};
    }
    case InventoryType::MagicWeaponPart: {  // one soul, and another one for each ten levels
      const int level = CsvManager::_instance->magicWeaponPart[row.id].requiredLv;
      return {Goods::treasureSoul, 1 + level / 10};
    }
    default:
      break;
  }
  constexpr int pillSpirit = 1900;  // 丹灵
  const bool isPill = !row.infoTypes.empty() && row.infoTypes[0] == InfoType::QiFuGuoShi;
  if (IsMoJu(row) && !row.values.empty()) return {row.values[0], 1};  // a mould
  return isPill ? Gain{pillSpirit, row.param1} : Gain{};
}

// Adds so many items to the list, or increases the number of those that it has already.
void Add(std::vector<FenJieGain::Item>& parts, int id, int64_t count) {
  if (id < 1 || count < 1) return;
  const auto part = std::ranges::find(parts, id, &FenJieGain::Item::id);
  if (part == parts.end())
    parts.push_back({id, count});
  else
    part->count += count;
}

// Adds the beads (lingzhu) that the player gets for a piece of equipment. The further it is
// enhanced, the more he gets, and some more if it was sealed when he found it.
void AddBeads(const InventoryItem& piece, std::vector<FenJieGain::Item>& parts) {
  const Inventory& row = *piece.invetory;
  int low = 0, high = 0;
  // specialFlag numbers the kinds of sealed equipment from 1. Each brings more than the last one.
  constexpr int morePerKind = 20;
  if (SpecialEffects::IsFoundSealed(row)) low = morePerKind * row.specialFlag;
  if (const StrongBackData* back =
          CsvManager::_instance->strongBackData.Find(piece.strengthLevel)) {
    // The table is for plain equipment. What can hold more spirit energy brings some percent more.
    constexpr float energyPerPercent = 25;
    const float percent = float(row.baseLingQi) / energyPerPercent + 100;
    low += int(percent * float(back->lingzhu01) / 100);
    high = int(percent * float(back->lingzhu02) / 100);
  }
  Add(parts, Goods::lowBead, low);
  Add(parts, Goods::highBead, high);
}

// Returns how many effect stones the player gets for equipment that was sealed when he found it.
int EffectStonesIn(const InventoryItem& piece) {
  const bool hasEffect = !piece.fengYinSkillIDs.empty() && piece.fengYinSkillIDs[0] >= 1;
  if (hasEffect) return 5;
  return piece.makerName.find(forgedAtBest) == std::string::npos ? 1 : 2;
}

// Adds the crystals that the inscription has cost. Besides, equipment that was found sealed brings
// effect stones, and other rare equipment a gold mother (乾元金母), unless it is for partners. What
// brings neither gives at least one crystal.
void AddMaterials(const InventoryItem& piece, std::vector<FenJieGain::Item>& parts) {
  const Inventory& row = *piece.invetory;
  const int effectStone = row.param1;
  const bool isSealed = SpecialEffects::IsFoundSealed(row);
  const bool bringsGold = !isSealed && row.xiyouIndex == 1 && row.job != EquipJobType::HuoBan;
  if (isSealed) Add(parts, effectStone, EffectStonesIn(piece));
  if (bringsGold) Add(parts, Goods::goldMother, 1);
  const int leastCrystals = isSealed || bringsGold ? 0 : 1;
  const int crystals = std::max(piece.GetLeijiSpecialSkillExp(), leastCrystals);
  Add(parts, Inscribing::Crystal(row), crystals);
}

}  // namespace

FenJieGain GetFenJieGain(const Inventory& row, int times) {
  const Gain gain = GainFrom(row);
  if (gain.count < 1) return {};
  return {{{gain.id, gain.count * times}}, gain.coins * times};
}

int GetFenJieCost(const Inventory& row) {
  if (row.InventoryType != InventoryType::Huobanlinghun) return 1;
  const CharacterLocalInfo* hero = CsvManager::_instance->characterLocalInfo.Find(row.param1);
  return hero && !hero->inventoryNum.empty() ? hero->inventoryNum[0] : 1;
}

// Returns what the player gets when he takes a piece of equipment apart.
std::vector<FenJieGain::Item> GetFenJieGain(const InventoryItem& piece) {
  std::vector<FenJieGain::Item> parts;
  AddBeads(piece, parts);
  AddMaterials(piece, parts);
  // For each rebirth of divine equipment, the player gave up four other pieces. Now they come back.
  // Equipment that was sealed when he found it can't be reborn.
  const Inventory& row = *piece.invetory;
  if (!SpecialEffects::IsFoundSealed(row))
    Add(parts, KindBeforeRebirths(row), ReturnedWeapons(row));
  for (const int gem : piece.holeIDs) Add(parts, gem, 1);
  for (const int soul : piece.xueJiArr) Add(parts, soul, 1);
  return parts;
}
