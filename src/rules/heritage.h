#pragma once

#include <cstdint>

// What an account that began anew may still claim of its former role: time and again, and only with
// more room than that in the bag.
constexpr int32_t pauseOfHeritage = 8 * 3600, roomForHeritage = 96;
