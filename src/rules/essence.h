#pragma once

#include <cstdint>

// Immortals can turn cultivation into immortal essence (xianyuan), which their strongest skills use
// up. The player chooses one of these portions.
constexpr int32_t cultivationPerEssence = 100'000;
constexpr int32_t essencePortions[] = {1, 10, 100, 1000};

// For each skill the player sets how much of his immortal essence it uses: from 1 for nothing to
// this rate for all of it.
constexpr int32_t lastEssenceRate = 5;
