#pragma once

#include "protocol/message.h"
#include "ui/BaseUI.h"
#include "ui/Widgets.h"

namespace GameServerMessage {
struct TocChallengeBoss;
struct TocFightDuoRenFuBen;
struct TocFightReward;
}  // namespace GameServerMessage

// Shows the result of a fight that the player didn't watch. The number says what `reply` is:
//
//   MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", 1, reply);  // TocChallengeBoss
//   MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", 2, reply);  // TocFightDuoRenFuBen
//   MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", 3, reply);  // the same after a reconnect
class ZhanDouJieSuanPanel final : public BaseUI {
 public:
  // Called when the player leaves this panel, so that the panel behind it can update itself. After
  // a fight in a team dungeon, it is also called when the panel's countdown ends.
  static inline Callback<> zhandouCall;

 private:
  using Reward = GameServerMessage::TocFightReward;

  void OnShow(Any param1, Any param2, Args args) override;
  void OnHide(Any) override;
  void OnSecond() override;
  void TellBoss(const GameServerMessage::TocChallengeBoss& fight);
  void TellDungeon(const GameServerMessage::TocFightDuoRenFuBen& dungeon);
  void Tell(const std::string& heading, int64_t damage, const Maybe<Reward>& reward,
            const Maybe<Reward>& taking, bool isWon);
  void ReturnToTeams();
  void OnButton_BtnLeaveClick();

  Label tileName{this, "Bg/Image/#tileName"};
  Group view{this, "Scroll View"};
  Label textInfo{this, "Scroll View/#textInfo"};
  Button BtnLeave{this, "#BtnLeave", &ZhanDouJieSuanPanel::OnButton_BtnLeaveClick};
  Label TextTime{this, "#BtnLeave/#TextTime"};

  std::string text;
  int type = 0, time = 5;
  struct {
    int dungeon = 0;
    bool isAcross = false;
    int flag = 0;
  } fought;  // the parameters for requesting the list of teams
};
