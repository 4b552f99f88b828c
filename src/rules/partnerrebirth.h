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
// The least realm of the player for the next rebirth. For the second one the partner has to ascend
// instead.
constexpr int LeastRealm(int reborn) {
  return reborn == 2 ? GreatRealm::trueImmortal : reborn == 3 ? GreatRealm::greatGolden : 0;
}
constexpr int32_t priceOfQuitting = 100'000;  // in cultivation

// The card that finishes the next rebirth at once, whatever tasks are left.
constexpr int32_t CardFor(int reborn) {
  return Goods::firstRebirthCard + reborn;
}

// To ascend, a partner needs the breath that this task gives him, and these offerings: items and
// their counts.
constexpr int32_t BreathTask(int hero) {
  return 303'000 + hero;
}
constexpr std::pair<int32_t, int32_t> offerings[] = {
    {Goods::mysticStone, 1},    {Goods::darkIron, 999},     {Goods::sacredWood, 999},
    {Goods::leather, 999},      {Goods::mistBamboo, 49},    {Goods::colouredStone, 99},
    {Goods::dragonBlood, 9999}, {Goods::spiritPearl, 29999}};

}  // namespace PartnerRebirth

// The tasks before the next rebirth of a hero. In the builds for iPhones one of the first rebirth's
// tasks is another.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isPhone = false);
