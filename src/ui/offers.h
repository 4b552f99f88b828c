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
  // `percent` is the travelling merchant's price: 80 means 80% of the usual one.
  explicit OfferPrice(const ShopItemData& offer, int64_t count = 1, int percent = 100);

  bool CanPay() const;

  std::string money;   // the name of the currency; empty if only the server knows it
  int64_t amount = 0;  // the price that is shown
  int64_t owned = 0, needed = 0;
  std::string refusal;
};

// Returns the offer's currency, or an empty text if this type of list doesn't show it.
enum class ShopCell { Plain, Second, Mystery };
std::string MoneyIn(ShopCell cell, const ShopItemData& offer);

// How often the player can buy an offer, per day, per month or in total.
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

// Returns the text for an offer whose limit the player has reached.
std::string WhySoldOut(const ShopItemData& offer);

// Returns true if another piece would be useless, and shows a toast that says why.
bool IsHadAlready(const ShopItemData& offer);

// Shows toasts after a purchase. `isFirst` means that the player had never bought this offer.
void ShowBought(const ShopItemData& offer, bool isFirst, std::string_view verb);

// Returns the offers of a shop in the order in which they are shown.
std::vector<const ShopItemData*> OffersOf(int shopID);
