#include "rules/divinegear.h"

#include <algorithm>

#include "config/item.h"
#include "rules/realms.h"

namespace {

constexpr int perRebirth = 100'000;

int BaseOf(const Inventory& row) {
  return row.EquipType == EquipType::Cloth ? 7'000'000 : 3'000'000;
}

// Returns the two materials that a rebirth costs. The table of items gives each divine weapon and
// robe a number for them, from 1 to 6. The numbers 4, 5 and 6 mean the same as 1, 2 and 3.
std::pair<int, int> RebirthMaterials(int numberInTable) {
  switch (numberInTable) {
    case 2:
    case 5:
      return {Goods::sacredWood, Goods::leather};
    case 3:
    case 6:
      return {Goods::leather, Goods::darkIron};
    default:
      return {Goods::darkIron, Goods::sacredWood};
  }
}

}  // namespace

int RebirthsOf(const Inventory& row) {
  return std::clamp((row.id - BaseOf(row)) / perRebirth, 0, lastGearRebirth);
}

int RebirthsToHold(const Inventory& row) {
  constexpr int third = 3;
  return row.EquipType == EquipType::Shenbing && RebirthsOf(row) == third ? third : 0;
}

int KindBeforeRebirths(const Inventory& row) {
  return row.id - RebirthsOf(row) * perRebirth;
}

int NextKind(const Inventory& row) {
  return row.id + perRebirth;
}

int ReturnedWeapons(const Inventory& row) {
  const bool canBeReborn = row.job == EquipJobType::HuoBan && row.xiyouIndex == 1;
  return canBeReborn ? unbornPerRebirth * RebirthsOf(row) : 0;
}

int RealmForRebirth(int rebirths) {
  constexpr int realms[] = {0, GreatRealm::immortal, GreatRealm::trueImmortal,
                            GreatRealm::goldenImmortal};
  return realms[std::clamp(rebirths, 0, lastGearRebirth - 1)];
}

// Returns the items that the next rebirth of a divine weapon or robe costs, and how many of each.
std::vector<std::pair<int, int>> RebirthCost(const Inventory& row) {
  constexpr int firstLevel = 60, lastLevel = 179;
  if (row.lv < firstLevel || row.lv > lastLevel) return {};
  const int doublings = (row.lv - firstLevel) / 30;  // the price doubles every 30 levels
  const int rebirths = RebirthsOf(row);
  const bool isLate = rebirths >= 3;
  const int amount = (200 << doublings) * (isLate ? 10 : 1);
  const auto [first, second] = RebirthMaterials(row.param1);
  std::vector<std::pair<int, int>> cost{
      {first, amount}, {second, amount}, {Goods::divineEssence, 100 << doublings}};
  if (rebirths >= 1) cost.push_back({Goods::goldMother, isLate ? 100 : 30});
  return cost;
}
