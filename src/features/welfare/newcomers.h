#pragma once

#include <vector>

#include "ui/Rows.h"

struct GetTreasure;

// A reward for newcomers in a list, with the key that claims it.
class ManagementReward final : public Component {
 public:
  void SetItemData(const GetTreasure* shown);

 private:
  void OnReceiveBtnClick();

  Image icon{this, "iconBg/icon"};
  Image jingjieIcon{this, "jingjieIcon"};
  Label title{this, "Text"};
  Label rewardDesc{this, "RewardDesc"};
  Label rewardText{this, "rewardText"};
  Button receiveBtn{this, "ReceiveBtn", &ManagementReward::OnReceiveBtnClick};

  const GetTreasure* chest = nullptr;
};

// The lists that both pages for newcomers have.
std::string LoginDaysText();
std::string RealmText();

// The first days of a character bring it more than those that follow.
namespace DoubleGain {
constexpr int longest = 45;  // days
std::string Effects();
std::string TimeLeft(int mostDays);
}  // namespace DoubleGain
