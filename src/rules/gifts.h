#pragma once

#include <cstdint>
#include <span>
#include <utility>

// An item and how many of it the player gets.
using Gift = std::pair<int32_t, int32_t>;
using Gifts = std::span<const Gift>;
