#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "rules/goods.h"
#include "rules/realms.h"

// After a rebirth a partner can evolve further. Only one partner at a time prepares for it.
namespace PartnerRebirth {

constexpr int last = 4;
constexpr int leastLevel = 105;
// Returns the player's realm that a partner's next rebirth requires, or 0 for any.
constexpr int LeastRealm(int reborn) {
  return reborn == 2 ? GreatRealm::trueImmortal : reborn == 3 ? GreatRealm::greatGolden : 0;
}
// The player can cancel the preparation for a rebirth. That costs this much cultivation.
constexpr int32_t priceOfQuitting = 100'000;

// Returns the item that replaces all unfinished tasks of the next rebirth.
constexpr int32_t CardFor(int reborn) {
  return Goods::firstRebirthCard + reborn;
}

// Returns the task after which a partner can ascend to the immortal world.
constexpr int32_t BreathTask(int hero) {
  return 303'000 + hero;
}
// What the player pays for a partner's ascension, as item ids and counts.
constexpr std::pair<int32_t, int32_t> offerings[] = {
    {Goods::mysticStone, 1},    {Goods::darkIron, 999},     {Goods::sacredWood, 999},
    {Goods::leather, 999},      {Goods::mistBamboo, 49},    {Goods::colouredStone, 99},
    {Goods::dragonBlood, 9999}, {Goods::spiritPearl, 29999}};

}  // namespace PartnerRebirth

// Returns a hero's tasks before his next rebirth. On an iPhone one of them is different.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isIphone = false);
