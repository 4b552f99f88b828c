#pragma once

#include <cstdint>

// So many films are rewarded a day.
constexpr int32_t filmsADay = 3;
