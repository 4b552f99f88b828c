#pragma once

#include <cstdint>

// Immortals condense essence (xianyuan) from cultivation, in one of these portions.
constexpr int32_t cultivationPerEssence = 100'000;
constexpr int32_t essencePortions[] = {1, 10, 100, 1000};

// The player sets how much of his essence a skill releases: nothing at rate 1, all at this one.
constexpr int32_t lastEssenceRate = 5;
