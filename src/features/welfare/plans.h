#pragma once

#include <string>

// Two plans give items to players who have started late, so that they can catch up.
namespace Plans {

std::string FirstReward();
std::string FirstTips();
std::string WhyNoFirst();  // returns an empty text if it can be claimed
bool IsFirstDue();

// The player has to pay spirit stones for the items of the second plan.
std::string SecondReward();
std::string SecondTips();
std::string WhyNoSecond();
bool IsSecondDue();

}  // namespace Plans
