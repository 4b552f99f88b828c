#pragma once

#include "engine/Callback.h"

struct ShopItemData;

// Payments with real money. The game server checks each payment before it delivers the goods.
class Payment {
 public:
  enum class End { Paid, Refused, Cancelled };

  // Starts a payment. If it can't start, a toast says why, and `ended` is never called.
  static void Start(const ShopItemData& offer, Callback<End> ended = {});
  static bool IsUnderWay();
};
