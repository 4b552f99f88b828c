#pragma once

#include <algorithm>
#include <cstdint>

// A dream adds so many hours to a retreat. Each further one on a day costs more spirit stones.
constexpr int32_t hoursOfDream = 2;

constexpr int32_t DreamPrice(int32_t today) {
  return std::min(today * 50, 250);
}

// An epiphany (dunwu) does so as well, for spirit energy.
constexpr int32_t epiphanyPrice = 5, epiphaniesADay = 3, hoursOfEpiphany = 2,
                  hoursOfGreatEpiphany = 10;
