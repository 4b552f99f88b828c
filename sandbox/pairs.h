#pragma once

#include "player/PlayerChange.h"

// The types of the paired values. A paired value is a number of the player that is saved and sent
// together with its type. The names here are those of the client. The code of a feature may define
// other names:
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
