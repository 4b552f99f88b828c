#pragma once

#include <string>

// Two offers for players who joined late. The first one is free, the second costs spirit stones.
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
