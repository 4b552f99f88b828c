#pragma once

#include <cstdint>

#include "config/item.h"

// What it costs to merge several equal friendship cards into one card of the next level. The dust
// of ancient treasures is merged in the same way.
struct Merging {
  int32_t count = 0;  // how many make one of the next level
  int64_t price = 0;  // in coins
};
inline Merging MergingOf(const Inventory& kind) {
  const bool isDust = kind.InventoryType == InventoryType::GuBaoLingChen;
  Merging each{isDust ? 5 : 2, isDust ? 20'000 : 5'000};
  for (int32_t level = 1; level < kind.lv; ++level) each.price *= 3;
  return each;
}
