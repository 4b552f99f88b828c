#pragma once

#include <cstdint>
#include <iterator>

// How much experience the five masters charge for advice on strange arts (qishu).
constexpr int32_t questionPrices[] = {10'000, 20'000, 50'000, 100'000, 200'000};
constexpr int32_t masterCount = int32_t(std::size(questionPrices));
constexpr int64_t priceOfAllMasters = 1'500'000;
// Chance decides whether the player meets the next master or begins again with the first. For 2000
// points of cultivation, he can go straight to the fourth master, who is an immortal.
constexpr int32_t immortalMaster = 4, priceOfImmortalMaster = 2000;

constexpr int32_t adviceForBetter = 10, leastAdviceToTrade = 1000;

// The id of a strange art that makes no hero stronger, but brings more coins in seclusion.
constexpr int32_t hiddenGates = 2001;
constexpr int32_t lastLevelOfArt = 240, artLevelsPerRoot = 20;
