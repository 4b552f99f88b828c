#pragma once

#include <algorithm>
#include <cstdint>

// Dreams take somebody further in his retreat. Each of a day costs more spirit stones.
constexpr int32_t hoursOfDream = 2;

constexpr int32_t DreamPrice(int32_t today) {
  return std::min(today * 50, 250);
}

// And so do epiphanies, for spirit energy.
constexpr int32_t epiphanyPrice = 5, epiphaniesADay = 3, hoursOfEpiphany = 2,
                  hoursOfGreatEpiphany = 10;
