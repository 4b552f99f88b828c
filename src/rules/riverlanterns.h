#pragma once

#include <cstdint>

// Players put lanterns with a wish on the river, after making them in three steps.
namespace RiverLantern {
constexpr int32_t activity = 101;         // its id in huodongData
constexpr int32_t priceOfStep = 100'000;  // in coins
constexpr int32_t secondsOfStep = 300;
constexpr int32_t longestWish = 20;  // in characters
}  // namespace RiverLantern
