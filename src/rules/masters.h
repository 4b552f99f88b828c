#pragma once

#include <cstdint>
#include <iterator>

// The masters of the strange arts, in the order in which they are met. What each wants for a
// question, in experience, and all of them together.
constexpr int32_t questionPrices[] = {10'000, 20'000, 50'000, 100'000, 200'000};
constexpr int32_t masterCount = int32_t(std::size(questionPrices));
constexpr int64_t priceOfAllMasters = 1'500'000;
// Whoever looks for the immortal among them pays with cultivation.
constexpr int32_t immortalMaster = 4, priceOfImmortalMaster = 2000;

// Advice of one is worth less than that of the next. Whoever has little can't exchange it.
constexpr int32_t adviceForBetter = 10, leastAdviceToTrade = 1000;

constexpr int32_t hiddenGates = 2001;  // the art that works on no character
constexpr int32_t lastLevelOfArt = 240, artLevelsPerRoot = 20;
