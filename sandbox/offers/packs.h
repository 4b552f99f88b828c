#pragma once

#include "sandbox/Visit.h"

// How many times as much fights bring in the first days of a character. On a young server only the
// experience is doubled.
struct DoubleGain {
  int32_t exp = 1, others = 1;
};
DoubleGain DoubleGainOf(const Visit& visit);
