#pragma once

#include <cstdint>

// The trial of divine abilities, where books are drawn for spirit tickets.
namespace ArtTrial {
constexpr int32_t pool = 2001, drawsADay = 100;
constexpr int32_t priceOfOne = 400, priceOfTen = 3888;
}  // namespace ArtTrial
