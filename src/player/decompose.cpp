#include "player/decompose.h"

#include "config/csvmanager.h"
#include "config/item.h"
#include "config/magicweapon.h"

FenJieGain GetFenJieGain(const Inventory& row, int times) {
  const auto gain = [times](int id, int64_t each, int64_t coin = 0) -> FenJieGain {
    return {{{id, each * times}}, coin * times};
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
    // The next lower grade.
    case InventoryType::Jewel:
      return gain(row.id - 1, 4);
    case InventoryType::Haorenka:
      return gain(row.id - 1, 2);
    case InventoryType::GuBaoLingChen:
      return gain(row.id - 1, 5);
    case InventoryType::LingPo:  // what it was exchanged for
      return row.lv < 2 ? FenJieGain{} : gain(row.id - 10, 3);
    case InventoryType::SkillBook:
      return gain(7007, row.param1);
    case InventoryType::MagicWeapon:
      return gain(essence, 2 * CsvManager::_instance->magicWeapon[row.id].quality - 2);
    case InventoryType::MagicWeaponPart:
      return gain(essence, CsvManager::_instance->magicWeaponPart[row.id].requiredLv / 10 + 1);
    case InventoryType::Herbs:
      return row.id >= 19001 && row.id <= 19199 ? gain(value, 1) : FenJieGain{};
    default:
      if (!row.infoTypes.empty() && row.infoTypes[0] == InfoType::QiFuGuoShi)
        return gain(1900, row.param1);
      return {};
  }
}
