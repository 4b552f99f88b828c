#pragma once

#include "engine/Callback.h"

struct ShopItemData;

// Buying with real money. The payment service takes the order, and the game server asks it what was
// paid and delivers that. The client only carries the number of the order from one to the other: it
// never says itself that anybody has paid.
class Payment {
 public:
  enum class End { Paid, Refused, Cancelled };

  // Whoever asks hears the end, once, after the goods have arrived. One payment at a time.
  static void Start(const ShopItemData& offer, Callback<End> ended = {});
  static bool IsUnderWay();
};
