#pragma once

#include <algorithm>
#include <cstdint>

// A dream adds this many hours to the player's cultivation in seclusion.
constexpr int32_t hoursOfDream = 2;

constexpr int32_t DreamPrice(int32_t today) {
  return std::min(today * 50, 250);
}

// An epiphany (dunwu) also adds hours of cultivation. It costs spirit energy (lingqi).
constexpr int32_t epiphanyPrice = 5, epiphaniesADay = 3, hoursOfEpiphany = 2,
                  hoursOfGreatEpiphany = 10;
