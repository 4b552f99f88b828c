#pragma once

#include "rules/enhancing.h"

// Refining (xianlian) draws the random properties of equipment again, with an enhancement cap
// between the two values in strengthNums. A strong stone makes the cap at least fullCap, and a fine
// stone keeps the present cap. These functions return whether such a stone would make a difference.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullCap;
}
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
