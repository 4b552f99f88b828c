#pragma once

#include <cstdint>

// A lottery for skill books. Its prices are in spirit tickets.
namespace ArtTrial {
constexpr int32_t pool = 2001, drawsADay = 100;
constexpr int32_t priceOfOne = 400, priceOfTen = 3888;
}  // namespace ArtTrial
