#pragma once

#include <cstdint>

// A player with a large bag can claim the spirit stones of his deleted role.
constexpr int32_t pauseOfHeritage = 8 * 3600, roomForHeritage = 96;
