#pragma once

#include <cstdint>

// How many advertising films a day bring the player a reward.
constexpr int32_t filmsADay = 3;
