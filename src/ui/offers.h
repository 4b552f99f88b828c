#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct ShopItemData;

// The price for several pieces of an offer, in its currency:
//
//   const OfferPrice price(offer, 3);
//   text.SetText("购买消耗：{}x{}", price.money, price.amount);
//   if (!price.CanPay()) return;  // shows a toast with what is missing
struct OfferPrice {
  // The travelling merchant has his own prices. `percent` is his price in percent of the usual one.
  explicit OfferPrice(const ShopItemData& offer, int64_t count = 1, int percent = 100);

  bool CanPay() const;

  std::string money;   // the name of the currency; empty if only the server knows it
  int64_t amount = 0;  // the price that is shown
  int64_t owned = 0, needed = 0;
  std::string refusal;
};

enum class ShopCell { Plain, Second, Mystery };  // the types of cells in which shops show offers
// Returns the name of the offer's currency, or an empty text if this type of cell doesn't show it.
std::string MoneyIn(ShopCell cell, const ShopItemData& offer);

// Some offers can be bought only a few times per day, per month or in total. This is such a limit.
struct OfferLimit {
  explicit OfferLimit(const ShopItemData& offer);

  bool MayBuy() const { return !isLimited || bought < most; }
  std::string Left() const;  // such as 3/5 if three are left
  // Returns a line such as 今日剩余购买次数：3/5, or an empty text if there is no limit.
  std::string Line(std::string_view what) const;

  bool isLimited = false;
  int bought = 0, most = 0;
  const char* span = "";  // 今日 or 本月
};

std::string WhySoldOut(const ShopItemData& offer);
bool RefuseIfOwned(const ShopItemData& offer);

// Shows toasts about a purchase. `verb` is 兑换 (exchange) or 充值 (top-up). Pass true as `isFirst`
// for the player's first purchase of this offer, which brings a different bonus.
void ShowBought(const ShopItemData& offer, bool isFirst, std::string_view verb);

std::vector<const ShopItemData*> OffersOf(int shopID);
