#pragma once

#include <cstdint>

// A player who has deleted a character can get back the spirit stones that he bought for it, once
// in pauseOfHeritage seconds. His bag must have more than roomForHeritage slots in total.
constexpr int32_t pauseOfHeritage = 8 * 3600, roomForHeritage = 96;
