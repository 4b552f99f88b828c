#pragma once

#include <cstdint>

// Gift packs of last year, for which each buyer can claim a compensation once.
constexpr int32_t packsOfLastYear[] = {4054, 4055, 4056};
