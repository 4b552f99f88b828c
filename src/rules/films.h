#pragma once

#include <cstdint>

// How many films a day bring a reward.
constexpr int32_t filmsADay = 3;
