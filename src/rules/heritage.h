#pragma once

#include <cstdint>

// An account that has given up its role can claim what that role had recharged, part by part. The
// pause between two claims is in seconds, and the bag must have more places than this.
constexpr int32_t pauseOfHeritage = 8 * 3600, roomForHeritage = 96;
