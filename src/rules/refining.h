#pragma once

#include "rules/enhancing.h"

// Refining draws a new enhancement cap, between the two values in strengthNums.

// Returns whether a strong stone is useful. It keeps the new cap from falling below fullCap.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullCap;
}
// Returns whether a fine stone is useful. It keeps the present cap as it is.
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
