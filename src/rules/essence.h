#pragma once

#include <cstdint>

// Immortals turn cultivation into immortal essence, which they need to reach the next realm.
constexpr int32_t cultivationPerEssence = 100'000;
constexpr int32_t essencePortions[] = {1, 10, 100, 1000};

// In fights, strong skills use up another kind of essence. The player chooses how much a skill
// uses, from 1 (none) to this number (as much as possible).
constexpr int32_t lastEssenceRate = 5;
