#include "player/decompose.h"

#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "player/InventoryItem.h"
#include "rules/divinegear.h"
#include "rules/gems.h"
#include "rules/goods.h"
#include "rules/inscriptions.h"
#include "rules/merging.h"

FenJieGain GetFenJieGain(const Inventory& row, int times) {
  const auto gain = [times](int id, int64_t each, int64_t coin = 0) -> FenJieGain {
    return each < 1 ? FenJieGain{} : FenJieGain{{{id, each * times}}, coin * times};
  };
  // Some items become several items of the next lower level when the player takes them apart. Items
  // of level 1 can't be taken apart.
  const auto lowerLevel = [&](int step, int64_t each) {  // `step` lies between their ids
    return row.lv < 2 ? FenJieGain{} : gain(row.id - step, each);
  };
  const int value = row.values.empty() ? 0 : row.values[0];
  switch (row.InventoryType) {
    case InventoryType::Huobanlinghun: {
      constexpr int64_t coins[] = {5'000'000,  10'000'000,  20'000'000,
                                   50'000'000, 250'000'000, 1'000'000'000};
      constexpr int firstCard = 19;  // 下品好人卡; those of higher qualities follow
      if (row.quality < 1 || row.quality > 6) return {};
      return gain(firstCard + row.quality - 1, 100, coins[row.quality - 1]);
    }
    case InventoryType::Jewel:
      return lowerLevel(1, Gems::perMerge);
    case InventoryType::Haorenka:
    case InventoryType::GuBaoLingChen:
      return lowerLevel(1, MergingOf(row).count);
    case InventoryType::LingPo:  // three are exchanged for one
      return lowerLevel(10, 3);
    case InventoryType::SkillBook:
      return gain(Goods::crystalShard, row.param1);
    case InventoryType::MagicWeapon:
      return gain(Goods::treasureSoul, 2 * CsvManager::_instance->magicWeapon[row.id].quality - 2);
    case InventoryType::MagicWeaponPart:
      return gain(Goods::treasureSoul,
                  CsvManager::_instance->magicWeaponPart[row.id].requiredLv / 10 + 1);
    case InventoryType::Herbs:  // herbs from the garden give nothing
      return row.id >= 19001 && row.id <= 19199 && row.infoTypes.at(0) != InfoType::Herbs
                 ? gain(value, 1)
                 : FenJieGain{};
    default:
      constexpr int pillSpirit = 1900;  // 丹灵
      if (!row.infoTypes.empty() && row.infoTypes[0] == InfoType::QiFuGuoShi)
        return gain(pillSpirit, row.param1);
      return {};
  }
}

int GetFenJieCost(const Inventory& row) {
  if (row.InventoryType != InventoryType::Huobanlinghun) return 1;
  const CharacterLocalInfo* hero = CsvManager::_instance->characterLocalInfo.Find(row.param1);
  return hero && !hero->inventoryNum.empty() ? hero->inventoryNum[0] : 1;
}

std::vector<FenJieGain::Item> GetFenJieGain(const InventoryItem& piece) {
  const Inventory& row = *piece.invetory;
  std::vector<FenJieGain::Item> parts;
  const auto add = [&](int id, int count) {
    if (id < 1 || count < 1) return;
    const auto part = std::ranges::find(parts, id, &FenJieGain::Item::id);
    if (part == parts.end())
      parts.push_back({id, count});
    else
      part->count += count;
  };

  const bool isOfRealm = row.specialFlag >= 1 && row.specialFlag <= 9, isRare = row.xiyouIndex == 1;
  int low = isOfRealm ? 20 * row.specialFlag : 0, high = 0;
  if (const StrongBackData* back =
          CsvManager::_instance->strongBackData.Find(piece.strengthLevel)) {
    const float factor = float(row.baseLingQi) / 25 + 100;
    low += int(factor * float(back->lingzhu01) / 100);
    high = int(factor * float(back->lingzhu02) / 100);
  }
  add(Goods::lowBead, low);
  add(Goods::highBead, high);

  const int absorbed = piece.GetLeijiSpecialSkillExp(), crystal = Inscribing::Crystal(row);
  if (isOfRealm) {
    const bool hasEffect = !piece.fengYinSkillIDs.empty() && piece.fengYinSkillIDs[0] >= 1,
               isForgedAtBest = piece.makerName.find("满强化打造") != std::string::npos;
    add(row.param1, hasEffect ? 5 : isForgedAtBest ? 2 : 1);
    add(crystal, absorbed);
  } else if (isRare && row.job != EquipJobType::HuoBan) {
    add(Goods::goldMother, 1);
    add(crystal, absorbed);
  } else {
    add(crystal, std::max(absorbed, 1));
    add(UnbornKind(row), UnbornIn(row));
  }
  for (const auto* places : {&piece.holeIDs, &piece.xueJiArr})
    for (const int id : *places) add(id, 1);
  return parts;
}
