#pragma once

#include <cstdint>

// Gift packs that were sold last year. For each one that he bought, a player can claim a present.
constexpr int32_t packsOfLastYear[] = {4054, 4055, 4056};
