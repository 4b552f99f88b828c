#pragma once

#include <cstdint>
#include <iterator>

// The player learns strange arts (qishu), which are passive skills, by asking masters for advice.
// These are the prices of the masters in experience, in the order in which he meets them, and the
// price of asking all of them at once.
constexpr int32_t questionPrices[] = {10'000, 20'000, 50'000, 100'000, 200'000};
constexpr int32_t masterCount = int32_t(std::size(questionPrices));
constexpr int64_t priceOfAllMasters = 1'500'000;
// The player can also go straight to the master who is an immortal. That costs cultivation.
constexpr int32_t immortalMaster = 4, priceOfImmortalMaster = 2000;

// adviceForBetter pieces of a master's advice can be exchanged for one of the next master's. The
// player must have at least leastAdviceToTrade pieces.
constexpr int32_t adviceForBetter = 10, leastAdviceToTrade = 1000;

// The id of a strange art (a passive skill) that strengthens no hero, but increases the coins from
// a retreat.
constexpr int32_t hiddenGates = 2001;
constexpr int32_t lastLevelOfArt = 240, artLevelsPerRoot = 20;
