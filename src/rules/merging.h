#pragma once

#include <cstdint>

#include "config/item.h"

// Cards of friendship and the dust of ancient treasures make one of their next kind, and come out
// of it again.
struct Merging {
  int32_t count = 0;  // of the kind, for one of the next
  int64_t price = 0;  // in coins
};
inline Merging MergingOf(const Inventory& kind) {
  const bool isDust = kind.InventoryType == InventoryType::GuBaoLingChen;
  Merging each{isDust ? 5 : 2, isDust ? 20'000 : 5'000};
  for (int32_t level = 1; level < kind.lv; ++level) each.price *= 3;
  return each;
}
