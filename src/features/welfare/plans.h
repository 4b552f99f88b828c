#pragma once

#include <string>

// Two offers help players who joined late to catch up. The first offer is free, and the second one
// costs spirit stones.
namespace Plans {

std::string FirstReward();
std::string FirstTips();
std::string WhyNoFirst();  // returns an empty text if it can be claimed
bool IsFirstDue();

std::string SecondReward();
std::string SecondTips();
std::string WhyNoSecond();
bool IsSecondDue();

}  // namespace Plans
