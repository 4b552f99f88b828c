#pragma once

#include "rules/enhancing.h"

// Refining (xianlian) draws a piece's cap of enhancement anew, between the two strengthNums. A
// strong stone guarantees fullCap, a fine stone keeps the present cap. These functions tell whether
// such a stone can make a difference.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullCap;
}
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
