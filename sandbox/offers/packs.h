#pragma once

#include "sandbox/Visit.h"

// By how much the rewards of fights are multiplied. In its first days a new character gets twice as
// much. On a young server only the experience is doubled.
struct DoubleGain {
  int32_t exp = 1, others = 1;
};
DoubleGain DoubleGainOf(const Visit& visit);
