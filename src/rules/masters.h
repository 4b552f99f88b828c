#pragma once

#include <cstdint>
#include <iterator>

// The masters of the strange arts, in the order in which the player meets them: what each takes for
// a question, in experience, and the price of asking all of them.
constexpr int32_t questionPrices[] = {10'000, 20'000, 50'000, 100'000, 200'000};
constexpr int32_t masterCount = int32_t(std::size(questionPrices));
constexpr int64_t priceOfAllMasters = 1'500'000;
// The player can also look for the immortal among them at once. That costs cultivation.
constexpr int32_t immortalMaster = 4, priceOfImmortalMaster = 2000;

// So many pieces of a master's advice can be exchanged for one of the next master's, by players who
// have at least leastAdviceToTrade.
constexpr int32_t adviceForBetter = 10, leastAdviceToTrade = 1000;

// An art that strengthens no hero, but brings more coins from a retreat.
constexpr int32_t hiddenGates = 2001;
constexpr int32_t lastLevelOfArt = 240, artLevelsPerRoot = 20;
