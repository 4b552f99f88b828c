#pragma once

#include <algorithm>

#include "rules/gifts.h"
#include "rules/goods.h"

// Two plans that let players who began late catch up. Others get only the second, and less often.
namespace LatePlans {
constexpr int32_t day = 24 * 3600;
constexpr int32_t pause = 3 * day;  // between two gifts of a plan

constexpr int32_t firstBeginning = 1562256000;  // 5 July 2019 in China
// Returns how many days after the opening of his server a player began. Servers that are older than
// firstBeginning count as opened on that day.
constexpr int32_t DaysLate(int32_t created, int32_t serverOpened) {
  return (created - std::max(serverOpened, firstBeginning)) / day;
}
// Returns how often a player can claim giftOfFirst. The later he began, the more often he can.
constexpr int32_t SharesOfFirst(int32_t daysLate) {
  return daysLate < 30 ? 0 : std::min((daysLate - 30) / 30 + 2, 12);
}
// If you replace an item here, also change its name in the text that Plans::FirstReward returns.
constexpr Gift giftOfFirst[] = {{Goods::stoneBag, 60},
                                {Goods::coinBag, 10'000},
                                {Goods::immortalStone, 5},
                                {Goods::warPearl, 10}};

constexpr int32_t secondBeginning = 1579816800;
constexpr int32_t priceOfSecond = 3000;  // in spirit stones, each time
constexpr int32_t SharesOfSecond(int32_t created) {
  return std::clamp((created - secondBeginning) / pause, 0, 10) + 5;
}
constexpr Gift giftOfSecond[] = {{Goods::goldenRat, 60},
                                 {Goods::nianPart, 2},
                                 {Goods::firecracker, 150},
                                 {Goods::yearOfTheRat, 60},
                                 {Goods::greatLuck, 3}};
}  // namespace LatePlans
