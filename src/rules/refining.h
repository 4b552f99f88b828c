#pragma once

#include "rules/enhancing.h"

// Refining (xianlian) draws a new enhancement cap for equipment, between the two values in
// strengthNums. With a strong stone it is certain to be fullCap, with a fine stone it stays as it
// is. MayRaiseCap and MayChangeCap return whether such a stone would make a difference.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullCap;
}
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
