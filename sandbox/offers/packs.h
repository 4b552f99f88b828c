#pragma once

#include "sandbox/Visit.h"

// Factors for the rewards of fights, for new characters and on young servers.
struct DoubleGain {
  int32_t exp = 1, others = 1;
};
DoubleGain DoubleGainOf(const Visit& visit);
