#pragma once

#include "rules/enhancing.h"

// Refining draws a new enhancement cap, between the two values in strengthNums.

// Returns whether a strong stone, which guarantees a cap of at least fullCap, makes a difference.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullCap;
}
// Returns whether a fine stone, which keeps the present cap, makes a difference.
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
