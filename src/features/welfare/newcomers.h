#pragma once

#include <vector>

#include "features/welfare/chests.h"
#include "ui/Rows.h"

// A reward for newcomers in a list, with the key that claims it.
class ManagementReward final : public Component {
 public:
  void SetItemData(const GetTreasure* shown);
  bool CanClaim() const { return chest && StateOf(*chest) == ChestState::Ready; }

 private:
  Image icon{this, "iconBg/icon"};
  Image jingjieIcon{this, "jingjieIcon"};
  Label title{this, "Text"};
  Label rewardDesc{this, "RewardDesc"};
  Label rewardText{this, "rewardText"};
  Button receiveBtn{this, "ReceiveBtn", [this] { ClaimChest(*chest); }, "",
                    [this] { return CanClaim() ? "" : notDue; }};

  const GetTreasure* chest = nullptr;
};

// Rewards below the line that tells how far the player is.
class NewcomerRewards final : public Component {
 public:
  void Show(const std::string& progress, const std::vector<const GetTreasure*>& chests) {
    text.SetText(progress);
    list.Fill(chests, &ManagementReward::SetItemData);
  }

 private:
  void OnEnable() override {
    NextFrame({this, [this] { GoToReady(list); }});  // once it is filled
  }

  Label text{this, "infoBg/infoText"};
  Rows<ManagementReward> list{this, "list"};
};

std::string LoginDaysText();

// The first days of a character bring it more than those that follow.
namespace DoubleGain {
std::string Effects();
std::string TimeLeft(int mostDays);
}  // namespace DoubleGain
