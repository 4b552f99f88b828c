#pragma once

#include <string>

// Texts and conditions of two plans that help players who have begun late. Every three days, such a
// player can claim some of the items that the others already had.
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
