#pragma once

#include <algorithm>

#include "config/shop.h"
#include "rules/gifts.h"
#include "rules/goods.h"
#include "rules/recharge.h"

// Cards that are bought once and bring something each day.

namespace MonthCard {
constexpr int32_t offer = 4001;
constexpr int32_t days = 30;
constexpr Gift ofDay[] = {{Goods::stoneBag, 3}, {Goods::evolutionPill, 10}, {Goods::marrowPill, 2}};

// A player can claim a day's gifts more often, in exchange for days of the card or for spirit
// stones.
constexpr int32_t exchangesADay = 20;
constexpr int32_t daysForClaim = 60;
constexpr int32_t stonesForClaims = 660, claimsForStones = 3;
// The exchange for stones is open once for each so many yuan of plain recharges.
constexpr int32_t yuanForExchange = 60;

// How many yuan an offer has brought in that sells nothing but spirit stones. Its first purchase
// doesn't count, because it came doubled.
inline int32_t PlainRecharge(const ShopItemData& bought, int32_t times) {
  const bool isPlain = bought.saleType == ShopSaleType::Renminbi && bought.value01 > 0 &&
                       bought.value01 == bought.price * stonesPerYuan;
  return isPlain ? bought.price * std::max(times - 1, 0) : 0;
}
}  // namespace MonthCard

// The card of immortal fate (xianyuan).
namespace FateCard {
constexpr int32_t offer = 4041;
constexpr Gift atOnce = {Goods::evolutionPill, 188};
constexpr Gift ofDay[] = {{Goods::stoneBag, 5}, {Goods::evolutionPill, 20}, {Goods::returnPill, 2}};
constexpr int32_t claimsForWeapon = 5;  // the last of so many holds a divine weapon as well
}  // namespace FateCard
