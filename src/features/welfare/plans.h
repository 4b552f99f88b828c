#pragma once

#include <string>

// Plans for those who came late: a share of what the others had before, every three days.
namespace Plans {

std::string FirstReward();
std::string FirstTips();
std::string WhyNoFirst();  // can be claimed now; "" while it can
bool IsFirstDue();

// Costs stones.
std::string SecondReward();
std::string SecondTips();
std::string WhyNoSecond();
bool IsSecondDue();

}  // namespace Plans
