#pragma once

#include "protocol/kinds.h"
#include "protocol/operations.h"

namespace Couple {

constexpr int closenessForLove = 99, affectionToMarry = 999;
constexpr int rite = 1106;  // of kangliData
constexpr int year = 3600;  // as long as the outings of the two count it
constexpr int daysUntilLockIsFull = 100;

// What whoever proposes brings. So much affection it adds, too.
constexpr int RosesFor(int wedding) {
  return wedding == Wooing::Simple ? 9 : 999;
}

}  // namespace Couple
