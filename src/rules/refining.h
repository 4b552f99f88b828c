#pragma once

#include "rules/enhancing.h"

// Refining draws a new enhancement cap, between the two values in strengthNums.

// Returns whether refining can result in less than fullCap, which a strong stone prevents.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullCap;
}
// Returns whether refining can change the present cap, which a fine stone prevents.
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
