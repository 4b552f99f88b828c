#pragma once

#include <algorithm>

#include "config/shop.h"
#include "rules/gifts.h"
#include "rules/goods.h"
#include "rules/recharge.h"

// Cards that the player buys with real money.

namespace MonthCard {
constexpr int32_t offer = 4001;
constexpr int32_t days = 30;
constexpr Gift ofDay[] = {{Goods::stoneBag, 3}, {Goods::evolutionPill, 10}, {Goods::marrowPill, 2}};

// With the month card, the player can claim a gift once a day. He can also buy more gifts, up to
// exchangesADay times a day. He pays either with days of his card (daysForClaim for one gift), or
// with spirit stones (stonesForClaims for claimsForStones gifts).
constexpr int32_t exchangesADay = 20;
constexpr int32_t daysForClaim = 60;
constexpr int32_t stonesForClaims = 660, claimsForStones = 3;
// Once per yuanForExchange yuan (see PlainRecharge), the player can buy gifts with spirit stones.
constexpr int32_t yuanForExchange = 60;

// Returns how many yuan the player has paid for the offer `bought`, if it sells spirit stones at
// the normal price. `times` is how often he has bought it. The first purchase of each offer doesn't
// count, because it brings twice as many stones.
inline int32_t PlainRecharge(const ShopItemData& bought, int32_t times) {
  const bool isPlain = bought.saleType == ShopSaleType::Renminbi && bought.value01 > 0 &&
                       bought.value01 == bought.price * stonesPerYuan;
  return isPlain ? bought.price * std::max(times - 1, 0) : 0;
}
}  // namespace MonthCard

namespace FateCard {
constexpr int32_t offer = 4041;
constexpr Gift atOnce = {Goods::evolutionPill, 188};
constexpr Gift ofDay[] = {{Goods::stoneBag, 5}, {Goods::evolutionPill, 20}, {Goods::returnPill, 2}};
// After this many claims of the daily gifts, the player also gets a chest with a divine weapon.
constexpr int32_t claimsForWeapon = 5;
}  // namespace FateCard
