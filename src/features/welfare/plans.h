#pragma once

#include <string>

// Two plans help players who have started long after others to catch up. Every three days such a
// player can claim some items. These functions return the texts and conditions of the plans.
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
