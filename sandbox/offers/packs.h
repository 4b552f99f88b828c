#pragma once

#include "sandbox/Visit.h"

// New characters get twice the experience and, except on young servers, twice the other rewards.
struct DoubleGain {
  int32_t exp = 1, others = 1;
};
DoubleGain DoubleGainOf(const Visit& visit);
