#pragma once

#include "rules/enhancing.h"

// Refining draws the cap of a piece anew, between two bounds. Whether one stone could make it
// higher than that, and whether the other would keep it from changing.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullCap;
}
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
