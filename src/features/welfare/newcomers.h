#pragma once

#include <vector>

#include "features/welfare/chests.h"
#include "ui/Rows.h"

// A row with a reward for newcomers, and the button to claim it.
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

class NewcomerRewards final : public Component {
 public:
  void Show(const std::string& progress, const std::vector<const GetTreasure*>& chests) {
    text.SetText(progress);
    list.Fill(chests, &ManagementReward::SetItemData);
  }

 private:
  void OnEnable() override {
    NextFrame({this, [this] { GoToReady(list); }});  // waits until the list is filled
  }

  Label text{this, "infoBg/infoText"};
  Rows<ManagementReward> list{this, "list"};
};

std::string LoginDaysText();

// Texts about the first days of a new character, when he gets twice as much experience.
namespace DoubleGain {
std::string Effects();
std::string TimeLeft(int mostDays);
}  // namespace DoubleGain
