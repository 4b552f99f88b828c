#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "rules/goods.h"
#include "rules/realms.h"

// Partners are reborn one at a time.
namespace PartnerRebirth {

constexpr int last = 4;
constexpr int leastLevel = 105;
// The realm of his master. Before the second rebirth he has to ascend instead.
constexpr int LeastRealm(int reborn) {
  return reborn == 2 ? GreatRealm::trueImmortal : reborn == 3 ? GreatRealm::greatGolden : 0;
}
constexpr int32_t priceOfQuitting = 100'000;  // in cultivation

// Finishes it, whatever is left to do.
constexpr int32_t CardFor(int reborn) {
  return Goods::firstRebirthCard + reborn;
}

// What whoever ascends brings along, beside the task that gives his breath.
constexpr int32_t BreathTask(int hero) {
  return 303'000 + hero;
}
constexpr std::pair<int32_t, int32_t> offerings[] = {
    {Goods::mysticStone, 1},    {Goods::darkIron, 999},     {Goods::sacredWood, 999},
    {Goods::leather, 999},      {Goods::mistBamboo, 49},    {Goods::colouredStone, 99},
    {Goods::dragonBlood, 9999}, {Goods::spiritPearl, 29999}};

}  // namespace PartnerRebirth

// What has to be done before the next rebirth of that hero. Phones have a task of their own.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isPhone = false);
