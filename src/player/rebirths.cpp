/*
 * Derives a piece's rebirths, and what they cost or give back, from its table row alone. The id
 * holds the count, which RebirthsOf extracts and the other functions build on.
 */
#include "player/rebirths.h"

#include <algorithm>

#include "config/item.h"

namespace {

constexpr int perRebirth = 100'000, last = 4;

int BaseOf(const Inventory& row) {
  return row.EquipType == EquipType::Cloth ? 7'000'000 : 3'000'000;
}

}  // namespace

int RebirthsOf(const Inventory& row) {
  // Each rebirth adds 100,000 to the id, so a Shenbing with the id 3,200,015 has 2. The clamp
  // turns ids below the base into 0.
  return std::clamp((row.id - BaseOf(row)) / perRebirth, 0, last);
}

int RebirthsToHold(const Inventory& row) {
  constexpr int third = 3;
  return row.EquipType == EquipType::Shenbing && RebirthsOf(row) == third ? third : 0;
}

int UnbornKind(const Inventory& row) {
  return row.id - RebirthsOf(row) * perRebirth;
}

int UnbornIn(const Inventory& row) {
  constexpr int perRebirthTaken = 4;
  const bool canBeReborn = row.job == EquipJobType::HuoBan && row.xiyouIndex == 1;
  // A piece with 3 rebirths yields 4 * 3 = 12.
  return canBeReborn ? perRebirthTaken * RebirthsOf(row) : 0;
}

std::vector<std::pair<int, int>> RebirthCost(const Inventory& row) {
  constexpr int iron = 1801, wood = 1802, leather = 1803, essence = 119, gold = 402;
  if (row.lv < 60 || row.lv > 179) return {};
  const int rebirths = RebirthsOf(row);
  // Doubles every 30 levels: 200 at level 60, 400 at 90, 1600 from 150 on, and ten times as much
  // from 3 rebirths on.
  const int amount = (1 << (row.lv / 30 - 1)) * 100 * (rebirths >= 3 ? 10 : 1);
  const int essences = (1 << (row.lv / 30 - 1)) * 50;
  const bool isSecond = row.param1 == 2 || row.param1 == 5,
             isThird = row.param1 == 3 || row.param1 == 6;
  const auto [a, b] = isSecond  ? std::pair(wood, leather)
                      : isThird ? std::pair(leather, iron)
                                : std::pair(iron, wood);
  std::vector<std::pair<int, int>> cost{{a, amount}, {b, amount}, {essence, essences}};
  if (rebirths >= 1) cost.push_back({gold, rebirths >= 3 ? 100 : 30});
  return cost;
}
