#pragma once

#include <cstdint>

// The trial of divine abilities (shentong), a lottery for skill books. The prices are in spirit
// tickets.
namespace ArtTrial {
constexpr int32_t pool = 2001, drawsADay = 100;
constexpr int32_t priceOfOne = 400, priceOfTen = 3888;
}  // namespace ArtTrial
