#pragma once

#include "protocol/task.h"
#include "ui/CatchesUp.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct YiJiTanXianData;

// A row with a team for the ruins, which the player can apply to join.
class YiJiDuiWuItemUI final : public Component {
 public:
  void SetInfo(const GameServerMessage::MultipleInstanceTeamData& data);

 private:
  void OnSecond() override;
  void OnBtnClick();
  bool HasAsked() const;
  std::string WhyNoPlace() const;

  Label harmText{this, "harmText"};
  Label teamName{this, "pos01/teamName"};
  Label tileText{this, "pos01/bg/tileText"};
  Button applyBtn{this, "ApplyBtn", &YiJiDuiWuItemUI::OnBtnClick, "申请加入",
                  &YiJiDuiWuItemUI::WhyNoPlace};

  GameServerMessage::MultipleInstanceTeamData team;
};

// The list of teams that the player can join for an expedition to a ruin.
class DuiwuListPanel final : public SinglePanel<DuiwuListPanel>, public CatchesUp {
 public:
  using Panel::Show;
  void Show(const std::vector<GameServerMessage::MultipleInstanceTeamData>& teams, int ruin);
  void UpdateShow() override;
  // Returns when the team stops accepting members, or 0 if it isn't in the list.
  int SignUpEndOf(int teamID) const;

 private:
  void OnCreate() override;
  void OnSecond() override;
  void CatchUp() override;
  void OnUpdateBtnClick();
  void OnChuangjianBtnClick();
  std::string WhyNoTeam() const;
  static std::string WhyNoPurchase();
  void OnBuyBtnClick();

  Label tips{this, "bossZuDuiBtn/#tips"};
  Label costText{this, "InfoBg/#costText"};
  Button buyBtn{this, "InfoBg/#buyBtn", &DuiwuListPanel::OnBuyBtnClick, "购买次数",
                &DuiwuListPanel::WhyNoPurchase};
  Rows<YiJiDuiWuItemUI> rows{this, "list"};
  Label noneText{this, "none"};
  Button updateBtn{this, "bossZuDuiBtn/#updateBtn", &DuiwuListPanel::OnUpdateBtnClick, "刷新列表"};
  Button chuangjianBtn{this, "bossZuDuiBtn/#chuangjianBtn", &DuiwuListPanel::OnChuangjianBtnClick,
                       "创建队伍", &DuiwuListPanel::WhyNoTeam};
  Button closeBtn{this, "Bg/closeBtn", [this] { Hide(); }};

  std::vector<GameServerMessage::MultipleInstanceTeamData> infos;
  int fubenID = 0;
  int secondsToWait = 0;  // seconds until the list can be requested again
};

void HearOfRuinsTeam(const GameServerMessage::TocMultipleInstanceTeamOp& notice);
void UpdateRuinsTeam(const GameServerMessage::MultipleInstanceTeamData& info);
void LeaveRuinsTeam(const char* toast);
