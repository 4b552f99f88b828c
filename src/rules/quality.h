#pragma once

#include <cstdint>

// The qualities of items, heroes and titles, from the lowest to the highest. Each is named after
// the colour of its texts.
namespace Quality {
enum : int32_t { White = 1, Blue, Green, Violet, Orange, Red, Gold, DarkRed };
}
