#pragma once

#include <cstdint>

// Immortals condense their essence from cultivation, so much of it at once.
constexpr int32_t cultivationPerEssence = 100'000;
constexpr int32_t essencePortions[] = {1, 10, 100, 1000};

// A cast releases a share of theirs, which the player sets: nothing at the first of these rates.
constexpr int32_t lastEssenceRate = 5;
