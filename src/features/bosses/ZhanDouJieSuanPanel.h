#pragma once

#include "protocol/message.h"
#include "ui/BaseUI.h"
#include "ui/Widgets.h"

namespace GameServerMessage {
struct TocFightReward;
}

// Shows the result of a fight that the player didn't watch, and closes by itself after some
// seconds. The number is the type of the fight:
//
//   MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", 1, reply);  // TocChallengeBoss
//   MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", 2, reply);  // TocFightDuoRenFuBen
//   MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", 3, reply);  // sent again after a reconnect
//
// After a fight of type 2 it requests the list of teams again when the time is up.
class ZhanDouJieSuanPanel final : public BaseUI {
 public:
  // Called when the player has read the result and taps the button, so that another panel can
  // update itself. After a team dungeon it is also called when this panel closes by itself. Then it
  // isn't cleared, and will be called after the next fight as well.
  static inline Callback<> zhandouCall;

 private:
  using Reward = GameServerMessage::TocFightReward;

  void OnShow(Any param1, Any param2, Args args) override;
  void OnHide(Any) override;
  void OnSecond() override;
  void Tell(const std::string& heading, int64_t damage, const Maybe<Reward>& reward,
            const Maybe<Reward>& taking, bool isWon);
  void OnButton_BtnLeaveClick();

  Label tileName{this, "Bg/Image/#tileName"};
  Group view{this, "Scroll View"};
  Label textInfo{this, "Scroll View/#textInfo"};
  Button BtnLeave{this, "#BtnLeave", &ZhanDouJieSuanPanel::OnButton_BtnLeaveClick};
  Label TextTime{this, "#BtnLeave/#TextTime"};

  std::string text;
  int type = 0, time = 5;
  bool keepsCall = false;
  struct {
    int dungeon = 0;
    bool isAcross = false;
    int flag = 0;
  } askAgain;  // the parameters for requesting the list of teams
};
