#include "player/spirit.h"

#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/magicweapon.h"
#include "core/numbers.h"
#include "player/itemtexts.h"
#include "player/textparts.h"
#include "rules/breakthrough.h"

using namespace itemtext;
using enum BattleInfoType;

namespace {

struct Property {
  BattleInfoType type;
  int value;
};
Property FirstProperty(const Inventory* kind) {
  if (!kind || kind->proTypes.empty() || kind->proNums.empty()) return {BattleInfoType::None, 0};
  return {kind->proTypes[0], kind->proNums[0]};
}

}  // namespace

float SpiritOfBody(int insight, int realm, const LingGenData* root) {
  float sum = 0;
  const auto add = [&sum](BattleInfoType type, float value) {
    sum += ToolManager::ComputDuJieLingQi(type, value);
  };
  if (const XiuweiData* row = CsvManager::_instance->xiuweiData.Find(insight))
    for (const auto& [type, value] :
         {std::pair{Str, row->_str}, {Agi, row->_agi}, {Int, row->_int}, {Con, row->_con}})
      add(type, float(value));
  const float factor = 1 + float(root ? root->jingjieRate : 0) / 10000;
  for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
    add(type, factor * float(attributesPerRealm * (realm - 1)));
  return sum;
}

float SpiritOfPills(const DanYaoData& pill, int swallowed) {
  constexpr uint32_t ofAttributes = 1;
  if (pill.type != ofAttributes) return 0;
  float sum = 0;
  for (size_t i = 0; i < pill.proTypes.size(); ++i)
    sum += ToolManager::ComputDuJieLingQi(ToolManager::ProType(pill.proTypes[i]),
                                          float(pill.proNums.at(i) * swallowed));
  return sum;
}

int SpiritOfGear(const InventoryItem& it, int leastLevel) {
  const auto weigh = [](BattleInfoType type, float value) {
    return ToolManager::ComputDuJieLingQi(type, value);
  };
  // Some bonuses below depend on the sword that belongs to the same series as the item. Its id has
  // a 1 where the ids of other items have another digit: the sword 5016135 belongs to the bracelet
  // 5036135. For most items, this digit is already 1, so `weapon` is the item itself.
  const int id = it.invetory->id;
  const Inventory* weapon =
      CsvManager::_instance->inventory.Find(id - id % 100000 + 10000 + id % 10000);
  if (!weapon) return 0;
  const int quarter = weapon->proNums.empty() ? 0 : weapon->proNums[0] / 4;

  const float unsealed = 1 + float(it.fengYinPro) / 10000;
  const float enhanced = 1 + StrengthRate(it.strengthLevel) + 0.05f * float(it.xueJiFlag);
  float sum = 0;
  for (size_t i = 0; i < it.invetory->proTypes.size(); ++i)
    sum += weigh(it.invetory->proTypes[i], float(it.invetory->proNums.at(i)) * unsealed * enhanced);

  for (size_t i = 0; i < it.extraProIDs.size(); ++i)
    if (const PassiveSkillData* extra =
            CsvManager::_instance->passiveSkillData.Find(it.extraProIDs[i]))
      sum += weigh(extra->battleType, float(it.extraProValues.at(i)));

  for (int gem : it.holeIDs) {
    if (gem == 0) break;
    const auto [type, value] = FirstProperty(CsvManager::_instance->inventory.Find(gem));
    sum += weigh(type, float(value));
  }

  int suit = 0;
  for (size_t slot = 0; slot < it.xueJiArr.size(); ++slot) {
    if (it.xueJiArr[slot] < 1) {
      suit = -1;
      continue;
    }
    const Inventory* soul = CsvManager::_instance->inventory.Find(it.xueJiArr[slot]);
    const auto [type, value] = FirstProperty(soul);
    sum += weigh(type, float(value));
    if (!soul || int(slot) != soul->param2) continue;
    suit = InventoryItem::NextXueJiSuit(suit, soul->suitID);
    const int grade = suit < 1301 ? suit - 1200 : suit - 1300;
    sum += weigh(AtkMax, float(quarter * ToolManager::GetXueJiSuitRate(grade)));
  }

  if (it.specialSkillLv > 0) {
    const float factor = leastLevel >= 40   ? 4
                         : leastLevel >= 30 ? 3
                         : leastLevel >= 20 ? 2
                         : leastLevel >= 10 ? 1.5f
                                            : 1;
    sum += weigh(AtkMax, float(it.specialSkillLv) * (float(quarter) * factor) *
                             float(it.specialSkillIDs.size()));
  }
  return Truncate(sum);
}

int SpiritOfPart(const InventoryItem& it, int realm) {
  const MagicWeaponPart& part = *it.magicWeaponPartItem->magicweaponPart;
  const float factor = 1 + StrengthRate(it.strengthLevel);
  float sum = ToolManager::ComputDuJieLingQi(part.battleType,
                                             float(Truncate(factor * float(part.proValue))));
  const int perRealm = it.strengthLevel >= 40   ? 300
                       : it.strengthLevel >= 30 ? 150
                       : it.strengthLevel >= 20 ? 100
                       : it.strengthLevel >= 10 ? 50
                                                : 0;
  sum += float(realm * perRealm);
  return Truncate(sum);
}
