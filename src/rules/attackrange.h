#pragma once

#include "config/item.h"

// Some items raise the lowest and the highest attack. The first two numbers in proNums are then the
// highest and the lowest value, and texts show them as one range, such as 攻击 39-65.
inline bool HasAttackRange(const Inventory& row) {
  return !row.proTypes.empty() && row.proNums.size() > 1 &&
         (row.proTypes[0] == BattleInfoType::AtkMax || row.proTypes[0] == BattleInfoType::AtkMin);
}
