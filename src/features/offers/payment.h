#pragma once

#include "engine/Callback.h"

struct ShopItemData;

// Buys with real money. The payment service takes the order; the game server asks that service what
// was paid, and delivers it. The client only passes the order's number on and never claims itself
// that something was paid.
class Payment {
 public:
  enum class End { Paid, Refused, Cancelled };

  // Begins a payment; there can be only one at a time. The callback hears the end once, after the
  // goods have arrived.
  static void Start(const ShopItemData& offer, Callback<End> ended = {});
  static bool IsUnderWay();
};
