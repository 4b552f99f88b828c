#pragma once

#include <algorithm>
#include <cstdint>

// To save time in seclusion, the player can buy dreams, which count as this many hours each.
constexpr int32_t hoursOfDream = 2;

constexpr int32_t DreamPrice(int32_t today) {
  return std::min(today * 50, 250);
}

// While the player cultivates in seclusion, he can pay spirit energy (lingqi) for an epiphany
// (dunwu). If it succeeds, it counts like some hours of cultivation.
constexpr int32_t epiphanyPrice = 5, epiphaniesADay = 3, hoursOfEpiphany = 2,
                  hoursOfGreatEpiphany = 10;
