#pragma once

#include <cstdint>

// Immortals can turn cultivation into immortal essence (xianyuan), which their strongest skills use
// up. The player chooses one of these portions.
constexpr int32_t cultivationPerEssence = 100'000;
constexpr int32_t essencePortions[] = {1, 10, 100, 1000};

// The strongest skills use up immortal essence when they are cast. The player sets for each of them
// how much: from 1 for nothing to this rate for all that the skill can use.
constexpr int32_t lastEssenceRate = 5;
