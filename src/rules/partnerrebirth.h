#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "rules/goods.h"
#include "rules/realms.h"

// The rebirth of partners, after which they can evolve further. Only one partner at a time can
// prepare for it.
namespace PartnerRebirth {

constexpr int last = 4;
constexpr int leastLevel = 105;
// Returns the realm of cultivation that the player needs for a partner's next rebirth. For the
// first two rebirths it is 0, but before the second one the partner has to ascend.
constexpr int LeastRealm(int reborn) {
  return reborn == 2 ? GreatRealm::trueImmortal : reborn == 3 ? GreatRealm::greatGolden : 0;
}
// The player can cancel the preparation for a rebirth. That costs this much cultivation.
constexpr int32_t priceOfQuitting = 100'000;

// Returns the item that completes the next rebirth at once, even if some of its tasks aren't done.
constexpr int32_t CardFor(int reborn) {
  return Goods::firstRebirthCard + reborn;
}

// Before his second rebirth a partner must ascend to the immortal world. For this he finishes the
// task BreathTask, and the player gives these items, which are pairs of ids and counts.
constexpr int32_t BreathTask(int hero) {
  return 303'000 + hero;
}
constexpr std::pair<int32_t, int32_t> offerings[] = {
    {Goods::mysticStone, 1},    {Goods::darkIron, 999},     {Goods::sacredWood, 999},
    {Goods::leather, 999},      {Goods::mistBamboo, 49},    {Goods::colouredStone, 99},
    {Goods::dragonBlood, 9999}, {Goods::spiritPearl, 29999}};

}  // namespace PartnerRebirth

// Returns the ids of the tasks that a hero has to do before his next rebirth. isPhone is for the
// iPhone, where one task of the first rebirth is different.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isPhone = false);
