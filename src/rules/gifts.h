#pragma once

#include <cstdint>
#include <span>
#include <utility>

// What something brings: items, and how many of each.
using Gift = std::pair<int32_t, int32_t>;
using Gifts = std::span<const Gift>;
