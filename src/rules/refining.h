#pragma once

#include "rules/enhancing.h"

// Refining (xianlian) draws the random properties of equipment again. It also draws a new
// enhancement cap, between the two values in strengthNums. With a strong stone the new cap is at
// least fullCap, and with a fine stone the cap stays as it is. These functions return whether such
// a stone would make a difference.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullCap;
}
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
