#pragma once

#include <cstdint>

// Who may have a spirit servant: by his level or by his realm. In spirit stones.
constexpr int32_t firstLevelWithServant = 135, firstRealmWithServant = 55, priceOfServant = 10'000;
