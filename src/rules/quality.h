#pragma once

#include <cstdint>

// The qualities of items, heroes and titles, from the lowest on. Their texts have these colours.
namespace Quality {
enum : int32_t { White = 1, Blue, Green, Violet, Orange, Red, Gold, DarkRed };
}
