#pragma once

#include <cstdint>
#include <iterator>

// What it costs in experience to learn passive skills from each of the five masters.
constexpr int32_t questionPrices[] = {10'000, 20'000, 50'000, 100'000, 200'000};
constexpr int32_t masterCount = int32_t(std::size(questionPrices));
constexpr int64_t priceOfAllMasters = 1'500'000;
// The player can pay cultivation to go straight to the immortal master.
constexpr int32_t immortalMaster = 4, priceOfImmortalMaster = 2000;

// Ten pieces of a master's advice can be exchanged for one of the next master's.
constexpr int32_t adviceForBetter = 10, leastAdviceToTrade = 1000;

// The id of a passive skill that only brings more coins while the hero cultivates in seclusion.
constexpr int32_t hiddenGates = 2001;
constexpr int32_t lastLevelOfArt = 240, artLevelsPerRoot = 20;
