#pragma once

#include <cstdint>

// Immortals turn cultivation into immortal essence, which their strongest skills use up.
constexpr int32_t cultivationPerEssence = 100'000;
constexpr int32_t essencePortions[] = {1, 10, 100, 1000};

// The player chooses how much essence a skill uses, from 1 (none) to this number (as much as
// possible).
constexpr int32_t lastEssenceRate = 5;
