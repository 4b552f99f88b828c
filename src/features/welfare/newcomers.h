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

// A list of rewards for newcomers. The line above it shows the player's progress, for example his
// login days.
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

// During its first days a new character gets twice as much experience and, on older servers, also
// twice as many coins and more items. These functions return texts about the effects and the time
// that is left.
namespace DoubleGain {
std::string Effects();
std::string TimeLeft(int mostDays);
}  // namespace DoubleGain
