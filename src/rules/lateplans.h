#pragma once

#include <algorithm>

#include "rules/gifts.h"
#include "rules/goods.h"

// Plans for those who came late: a share of what the others had before, time and again.
namespace LatePlans {
constexpr int32_t day = 24 * 3600;
constexpr int32_t pause = 3 * day;  // between two shares

// Servers that opened earlier count from here.
constexpr int32_t firstBeginning = 1562256000;
constexpr int32_t DaysLate(int32_t created, int32_t serverOpened) {
  return (created - std::max(serverOpened, firstBeginning)) / day;
}
// Who came within the first month has missed nothing.
constexpr int32_t SharesOfFirst(int32_t daysLate) {
  return daysLate < 30 ? 0 : std::min((daysLate - 30) / 30 + 2, 12);
}
// Its page has short names for them, in this order.
constexpr Gift inFirst[] = {{Goods::stoneBag, 60},
                            {Goods::coinBag, 10'000},
                            {Goods::immortalStone, 5},
                            {Goods::warPearl, 10}};

constexpr int32_t secondBeginning = 1579816800;
constexpr int32_t priceOfSecond = 3000;  // in spirit stones, for each share
constexpr int32_t SharesOfSecond(int32_t created) {
  return std::clamp((created - secondBeginning) / pause, 0, 10) + 5;
}
constexpr Gift inSecond[] = {{Goods::goldenRat, 60},
                             {Goods::nianPart, 2},
                             {Goods::firecracker, 150},
                             {Goods::yearOfTheRat, 60},
                             {Goods::greatLuck, 3}};
}  // namespace LatePlans
