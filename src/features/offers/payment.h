#pragma once

#include "engine/Callback.h"

struct ShopItemData;

// Lets the player buy an offer with real money. The client sends an order to the payment service,
// and then its number to the game server. The game server asks the payment service whether the
// order was paid, and delivers the goods. So a manipulated client can't get goods without paying.
class Payment {
 public:
  enum class End { Paid, Refused, Cancelled };

  // Starts a payment. There can be only one at a time. `ended` is called when the goods have
  // arrived, or when the payment has failed. It isn't called if the payment can't even start. Then
  // a toast says why.
  static void Start(const ShopItemData& offer, Callback<End> ended = {});
  static bool IsUnderWay();
};
