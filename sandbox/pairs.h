#pragma once

#include "player/PlayerChange.h"

// The types of the paired values: numbers of the player that are sent together with their type.
// They have the names that the client uses. A topic may define names of its own:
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
