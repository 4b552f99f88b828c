#pragma once

#include "player/PlayerChange.h"

// The types of a player's saved numbers. `visit.ValueOf(Paired::JingLi)` returns his energy.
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
