#include "player/decompose.h"

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "config/magicweapon.h"

FenJieGain GetFenJieGain(const Inventory& row, int times) {
  const auto gain = [times](int id, int64_t each, int64_t coin = 0) -> FenJieGain {
    return each < 1 ? FenJieGain{} : FenJieGain{{{id, each * times}}, coin * times};
  };
  // The next lower grade, which the lowest hasn't.
  const auto lower = [&](int step, int64_t each) {
    return row.lv < 2 ? FenJieGain{} : gain(row.id - step, each);
  };
  constexpr int essence = 112;  // of treasures
  const int value = row.values.empty() ? 0 : row.values[0];
  switch (row.InventoryType) {
    case InventoryType::Huobanlinghun: {
      constexpr int64_t coins[] = {5'000'000,  10'000'000,  20'000'000,
                                   50'000'000, 250'000'000, 1'000'000'000};
      if (row.quality < 1 || row.quality > 6) return {};
      return gain(18 + row.quality, 100, coins[row.quality - 1]);
    }
    case InventoryType::Jewel:
      return lower(1, 4);
    case InventoryType::Haorenka:
      return lower(1, 2);
    case InventoryType::GuBaoLingChen:
      return lower(1, 5);
    case InventoryType::LingPo:  // what it was exchanged for
      return lower(10, 3);
    case InventoryType::SkillBook:
      return gain(7007, row.param1);
    case InventoryType::MagicWeapon:
      return gain(essence, 2 * CsvManager::_instance->magicWeapon[row.id].quality - 2);
    case InventoryType::MagicWeaponPart:
      return gain(essence, CsvManager::_instance->magicWeaponPart[row.id].requiredLv / 10 + 1);
    case InventoryType::Herbs:  // those of the garden leave nothing
      return row.id >= 19001 && row.id <= 19199 && row.infoTypes.at(0) != InfoType::Herbs
                 ? gain(value, 1)
                 : FenJieGain{};
    default:
      if (!row.infoTypes.empty() && row.infoTypes[0] == InfoType::QiFuGuoShi)
        return gain(1900, row.param1);
      return {};
  }
}

int GetFenJieCost(const Inventory& row) {
  if (row.InventoryType != InventoryType::Huobanlinghun) return 1;
  const CharacterLocalInfo* hero = CsvManager::_instance->characterLocalInfo.Find(row.param1);
  return hero && !hero->inventoryNum.empty() ? hero->inventoryNum[0] : 1;
}
