#pragma once

#include "sandbox/Visit.h"

// Whether these are still the first days of a character, in which fights bring twice as much.
bool HasDoubleGain(const Visit& visit);
