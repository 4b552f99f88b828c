#pragma once

#include <algorithm>

#include "config/shop.h"
#include "rules/gifts.h"
#include "rules/goods.h"
#include "rules/recharge.h"

// Cards that the player buys with real money. They give him items every day.

namespace MonthCard {
constexpr int32_t offer = 4001;
constexpr int32_t days = 30;
constexpr Gift ofDay[] = {{Goods::stoneBag, 3}, {Goods::evolutionPill, 10}, {Goods::marrowPill, 2}};

// More claims of the daily gifts cost either days of the card or spirit stones.
constexpr int32_t exchangesADay = 20;
constexpr int32_t daysForClaim = 60;
constexpr int32_t stonesForClaims = 660, claimsForStones = 3;
// For each 60 yuan of ordinary top-ups, the player can buy more daily gifts once.
constexpr int32_t yuanForExchange = 60;

// Returns the yuan paid for an ordinary top-up. Its first purchase doesn't count.
inline int32_t PlainRecharge(const ShopItemData& bought, int32_t times) {
  const bool isPlain = bought.saleType == ShopSaleType::Renminbi && bought.value01 > 0 &&
                       bought.value01 == bought.price * stonesPerYuan;
  return isPlain ? bought.price * std::max(times - 1, 0) : 0;
}
}  // namespace MonthCard

// The card of immortal fate brings some items at once, and others every day.
namespace FateCard {
constexpr int32_t offer = 4041;
constexpr Gift atOnce = {Goods::evolutionPill, 188};
constexpr Gift ofDay[] = {{Goods::stoneBag, 5}, {Goods::evolutionPill, 20}, {Goods::returnPill, 2}};
// Each time the player has made this many claims, he also gets a divine weapon.
constexpr int32_t claimsForWeapon = 5;
}  // namespace FateCard
