#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "rules/goods.h"
#include "rules/realms.h"

// A partner can be reborn after certain tasks. The player can do them for one partner at a time.
namespace PartnerRebirth {
constexpr int last = 4;
constexpr int leastLevel = 105;
constexpr int LeastRealm(int reborn) {
  return reborn == 2 ? GreatRealm::trueImmortal : reborn == 3 ? GreatRealm::greatGolden : 0;
}
// If the player cancels the tasks for a rebirth, he pays this much cultivation.
constexpr int32_t priceOfQuitting = 100'000;

// Returns an item with which the player can skip the tasks for the next rebirth.
constexpr int32_t CardFor(int reborn) {
  return Goods::firstRebirthCard + reborn;
}

// Returns the task that must be done before the partner `hero` can ascend to the immortal world.
constexpr int32_t BreathTask(int hero) {
  return 303'000 + hero;
}
// What the player pays for a partner's ascension, as item ids and counts.
constexpr std::pair<int32_t, int32_t> offerings[] = {
    {Goods::mysticStone, 1},    {Goods::darkIron, 999},     {Goods::sacredWood, 999},
    {Goods::leather, 999},      {Goods::mistBamboo, 49},    {Goods::colouredStone, 99},
    {Goods::dragonBlood, 9999}, {Goods::spiritPearl, 29999}};
}  // namespace PartnerRebirth

std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isIphone = false);
