#pragma once

#include <cstdint>

// A player who has deleted his role and begun a new one can claim the spirit stones that he had
// bought for the old role, in several parts. pauseOfHeritage is the pause between two claims in
// seconds. Before the first claim he must have extended his bag to more than roomForHeritage
// places.
constexpr int32_t pauseOfHeritage = 8 * 3600, roomForHeritage = 96;
