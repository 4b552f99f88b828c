#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct ShopItemData;

// What so many of an offer cost, in the money that it is sold for:
//
//   const OfferPrice price(offer, 3);
//   text.SetText("购买消耗：{}x{}", price.money, price.amount);
//   if (!price.CanPay()) return;  // a toast says what is missing
struct OfferPrice {
  // A travelling merchant sells it for so many percent.
  explicit OfferPrice(const ShopItemData& offer, int64_t count = 1, int percent = 100);

  bool CanPay() const;

  std::string money;   // its name; none for what only the server can settle
  int64_t amount = 0;  // as it is shown
  int64_t owned = 0, needed = 0;
  std::string refusal;
};

// The name of that money in the cell of a shop. Each kind of cell leaves some out.
enum class ShopCell { Plain, Second, Mystery };
std::string MoneyIn(ShopCell cell, const ShopItemData& offer);

// How often an offer may be bought, and how often it was: today, this month or ever.
struct OfferLimit {
  explicit OfferLimit(const ShopItemData& offer);

  bool MayBuy() const { return !isLimited || bought < most; }
  std::string Left() const;  // 3/5, still to be had
  // 今日剩余购买次数：3/5, and nothing for what has no limit.
  std::string Line(std::string_view what) const;

  bool isLimited = false;
  int bought = 0, most = 0;
  const char* span = "";  // 今日 or 本月
};

// Why an offer that has reached its limit can't be bought, as most cells of shops say it.
std::string WhySoldOut(const ShopItemData& offer);

// A second costume, title or art of a kind is good for nothing, and so is what he needs no more of:
// a toast says that the player has it, in use or in his bag.
bool IsHadAlready(const ShopItemData& offer);

// After a purchase that comes with a bonus of spirit stones, which differs for the first one.
// Whether it was the first must be known from before the request. The verb is 兑换 or 充值.
void ShowBought(const ShopItemData& offer, bool isFirst, std::string_view verb);

// What a shop sells, in its order. A shop that doesn't exist sells nothing.
std::vector<const ShopItemData*> OffersOf(int shopID);
