#pragma once

#include "protocol/message.h"
#include "ui/BaseUI.h"
#include "ui/Widgets.h"

namespace GameServerMessage {
struct TocChallengeBoss;
struct TocFightDuoRenFuBen;
struct TocFightReward;
}  // namespace GameServerMessage

// Shows the result of a fight that the player didn't watch. `reply` is a TocChallengeBoss or, for a
// team, a TocFightDuoRenFuBen:
//
//   MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", ZhanDouJieSuanPanel::boss, reply);
class ZhanDouJieSuanPanel final : public BaseUI {
 public:
  // Whose fight it was. If the player has waited for his team in its room, the panel leads him back
  // to the list of teams. Anywhere else, he stays where he is.
  static constexpr int boss = 1, teamInRoom = 2, teamElsewhere = 3;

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
