#pragma once

#include <cstdint>

// Immortals turn cultivation into immortal essence, which their strongest skills use up.
constexpr int32_t cultivationPerEssence = 100'000;
constexpr int32_t essencePortions[] = {1, 10, 100, 1000};

// How much essence a skill uses: from 1 for none to 5 for all that it can.
constexpr int32_t lastEssenceRate = 5;
