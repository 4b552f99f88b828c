#pragma once

#include "protocol/kinds.h"
#include "protocol/operations.h"

namespace Couple {

constexpr int closenessForLove = 99, affectionToMarry = 999;
constexpr int rite = 1106;  // the couple's first night, a row of kangliData
constexpr int year = 3600;  // in seconds, for the couple's outings
constexpr int daysUntilLockIsFull = 100;

// How many roses a proposal takes. Each also adds a point of affection.
constexpr int RosesFor(int wedding) {
  return wedding == Wooing::Simple ? 9 : 999;
}

}  // namespace Couple
