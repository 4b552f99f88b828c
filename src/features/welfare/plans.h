#pragma once

#include <string>

// Compensation for players who have begun late. Every three days they get a share of what the
// others had before.
namespace Plans {

std::string FirstReward();
std::string FirstTips();
std::string WhyNoFirst();  // empty while it can be claimed
bool IsFirstDue();

// The second plan costs spirit stones.
std::string SecondReward();
std::string SecondTips();
std::string WhyNoSecond();
bool IsSecondDue();

}  // namespace Plans
