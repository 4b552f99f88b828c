#pragma once

#include "protocol/kinds.h"
#include "protocol/operations.h"

namespace Couple {

constexpr int closenessForLove = 99, affectionToMarry = 999;
constexpr int rite = 1106;  // the id of the wedding night in kangliData
constexpr int year = 3600;  // how long a year lasts on a couple's outings, in seconds
constexpr int daysUntilLockIsFull = 100;

// Returns how many roses a proposal costs. Each rose also adds a point of affection.
constexpr int RosesFor(int wedding) {
  return wedding == Wooing::Simple ? 9 : 999;
}

}  // namespace Couple
