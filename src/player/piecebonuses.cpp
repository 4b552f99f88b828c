#include "player/piecebonuses.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "player/InventoryItem.h"

namespace {

const Inventory* Kind(int id) {
  return id > 0 ? CsvManager::_instance->inventory.Find(id) : nullptr;
}

}  // namespace

int GemSetLevel(const InventoryItem& it) {
  constexpr int holes = 4;
  if (it.holes != holes || it.holeIDs.size() != holes) return -1;
  int least = 99;
  for (const int id : it.holeIDs) {
    const Inventory* gem = Kind(id);
    if (!gem) return -1;
    least = std::min(least, gem->lv);
  }
  return least;
}

int GemSetBonus(int level) {
  constexpr int first = 4, bonuses[] = {10, 12, 16, 24, 34, 50, 70};
  return level < first ? 0 : bonuses[std::min(level - first, int(std::size(bonuses)) - 1)];
}

int GemGain(const InventoryItem& it) {
  int gain = it.GetBaoShiLvPro();
  const int level = GemSetLevel(it);
  for (const BonusTier& tier : gemTiers)
    if (level >= tier.level) gain += tier.gain;
  return gain;
}

int SoulSuitSkill(const InventoryItem& it) {
  int suit = 0;
  for (size_t slot = 0; slot < it.xueJiArr.size(); ++slot) {
    const Inventory* soul = Kind(it.xueJiArr[slot]);
    if (!soul)
      suit = -1;
    else if (static_cast<int>(slot) == soul->param2)
      suit = InventoryItem::NextXueJiSuit(suit, soul->suitID);
  }
  const auto& suits = CsvManager::_instance->lingPoEquipTypeData;
  const LingPoEquipTypeData* row = suit >= 1 ? suits.Find(it.invetory->EquipType) : nullptr;
  if (!row) return 0;
  const bool isYang = suit < 1301;
  const int grade = suit - (isYang ? 1201 : 1301);
  if (grade < 10) return (isYang ? row->yangStartSuitID : row->yinStartSuitID) + grade;
  return isYang ? row->yangStartSuitID02 + 20 * suit - 18850
                : row->yinStartSuitID02 + 20 * suit - 20850;
}

int InscriptionGain(int leastLevel) {
  int gain = 0;
  for (const BonusTier& tier : inscriptionTiers)
    if (leastLevel >= tier.level) gain += tier.gain;
  return gain;
}

int HolySoulGain(const InventoryItem& it) {
  constexpr size_t souls = 3;
  if (it.specialProRates.size() < souls) return 0;
  return std::clamp(*std::ranges::min_element(it.specialProRates) / 10, 0, 3) * 20;
}
