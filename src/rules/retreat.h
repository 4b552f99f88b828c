#pragma once

#include <algorithm>
#include <cstdint>

// During a retreat the player gains cultivation while time passes. A dream advances the retreat by
// this many hours. Each further dream on the same day costs more spirit stones.
constexpr int32_t hoursOfDream = 2;

constexpr int32_t DreamPrice(int32_t today) {
  return std::min(today * 50, 250);
}

// An epiphany (dunwu) also advances a retreat. It costs spirit energy (lingqi).
constexpr int32_t epiphanyPrice = 5, epiphaniesADay = 3, hoursOfEpiphany = 2,
                  hoursOfGreatEpiphany = 10;
