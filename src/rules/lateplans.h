#pragma once

#include <algorithm>

#include "rules/gifts.h"
#include "rules/goods.h"

// Two plans that give items to players who began late, so that they can catch up.
namespace LatePlans {
constexpr int32_t day = 24 * 3600;
constexpr int32_t pause = 3 * day;  // between two gifts of a plan

// Returns how many days after his server's opening, or after 5 July 2019, a player began.
constexpr int32_t firstBeginning = 1562256000;
constexpr int32_t DaysLate(int32_t created, int32_t serverOpened) {
  return (created - std::max(serverOpened, firstBeginning)) / day;
}
// Returns how many times the first plan gives its items.
constexpr int32_t SharesOfFirst(int32_t daysLate) {
  return daysLate < 30 ? 0 : std::min((daysLate - 30) / 30 + 2, 12);
}
// If you replace an item here, also change its short name on the plan's page.
constexpr Gift inFirst[] = {{Goods::stoneBag, 60},
                            {Goods::coinBag, 10'000},
                            {Goods::immortalStone, 5},
                            {Goods::warPearl, 10}};

constexpr int32_t secondBeginning = 1579816800;
constexpr int32_t priceOfSecond = 3000;  // in spirit stones, each time
constexpr int32_t SharesOfSecond(int32_t created) {
  return std::clamp((created - secondBeginning) / pause, 0, 10) + 5;
}
constexpr Gift inSecond[] = {{Goods::goldenRat, 60},
                             {Goods::nianPart, 2},
                             {Goods::firecracker, 150},
                             {Goods::yearOfTheRat, 60},
                             {Goods::greatLuck, 3}};
}  // namespace LatePlans
