#pragma once

#include "player/PlayerChange.h"

// Types of paired values: numbers of a player that are saved and sent with their type. Features may
// define their own names:
//
//   enum Pairs { Eye = Paired::lingyanID, Since = Paired::lingyanTime };
namespace Paired {
enum : int32_t {
#define PAIR(type, value) value = type,
#include "player/state/pairs.inc"
#undef PAIR
  menPaiFenglu = int32_t(PropCouple::menPaiFenglu),
  trialFloors = int32_t(PropCouple::trialFloors),
  trialReward = int32_t(PropCouple::trialReward)
};
}  // namespace Paired
