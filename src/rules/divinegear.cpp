#include "rules/divinegear.h"

#include <algorithm>

#include "config/item.h"
#include "rules/realms.h"

namespace {

constexpr int perRebirth = 100'000;

int BaseOf(const Inventory& row) {
  return row.EquipType == EquipType::Cloth ? 7'000'000 : 3'000'000;
}

}  // namespace

int RebirthsOf(const Inventory& row) {
  return std::clamp((row.id - BaseOf(row)) / perRebirth, 0, lastGearRebirth);
}

int RebirthsToHold(const Inventory& row) {
  constexpr int third = 3;
  return row.EquipType == EquipType::Shenbing && RebirthsOf(row) == third ? third : 0;
}

int UnbornKind(const Inventory& row) {
  return row.id - RebirthsOf(row) * perRebirth;
}

int NextKind(const Inventory& row) {
  return row.id + perRebirth;
}

int UnbornIn(const Inventory& row) {
  const bool canBeReborn = row.job == EquipJobType::HuoBan && row.xiyouIndex == 1;
  return canBeReborn ? unbornPerRebirth * RebirthsOf(row) : 0;
}

int RealmForRebirth(int rebirths) {
  constexpr int realms[] = {0, GreatRealm::immortal, GreatRealm::trueImmortal,
                            GreatRealm::goldenImmortal};
  return realms[std::clamp(rebirths, 0, lastGearRebirth - 1)];
}

std::vector<std::pair<int, int>> RebirthCost(const Inventory& row) {
  using namespace Goods;
  if (row.lv < 60 || row.lv > 179) return {};
  const int rebirths = RebirthsOf(row);
  const int amount = (1 << (row.lv / 30 - 1)) * 100 * (rebirths >= 3 ? 10 : 1);
  const int essences = (1 << (row.lv / 30 - 1)) * 50;
  const bool isSecond = row.param1 == 2 || row.param1 == 5,
             isThird = row.param1 == 3 || row.param1 == 6;
  const auto [a, b] = isSecond  ? std::pair(sacredWood, leather)
                      : isThird ? std::pair(leather, darkIron)
                                : std::pair(darkIron, sacredWood);
  std::vector<std::pair<int, int>> cost{{a, amount}, {b, amount}, {divineEssence, essences}};
  if (rebirths >= 1) cost.push_back({goldMother, rebirths >= 3 ? 100 : 30});
  return cost;
}
