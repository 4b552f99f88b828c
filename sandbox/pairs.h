#pragma once

#include "player/PlayerChange.h"

// Many of a player's values, such as his energy, are saved as pairs of a type and a number. These
// are the types. For example, `visit.ValueOf(Paired::JingLi)` returns his energy.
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
