#pragma once

#include "sandbox/Visit.h"

// By how much the rewards of a new character are multiplied: `exp` for experience, `others` for all
// other rewards.
struct DoubleGain {
  int32_t exp = 1, others = 1;
};
DoubleGain DoubleGainOf(const Visit& visit);
