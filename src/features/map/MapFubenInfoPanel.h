#pragma once

#include "ui/SinglePanel.h"

// A dungeon on the world map: for the party alone, or for a team.
class MapFubenInfoPanel final : public SinglePanel<MapFubenInfoPanel> {
 public:
  void Show(int castleID);
  void UpdateShow() override;

 private:
  using Panel::Show;

  void OnCreate() override;
  std::string WhyNot() const;  // why the dungeon can't be entered
  std::string WhyNoSweep() const;
  // Whether no other fight is going on. If there is one, a note names it.
  static bool FuBenBtn();
  void OnAttackBtnClick();
  void OnSweepBtnClick();
  void OnTeamBtnClick();

  Label title{this, "title"};
  Label desc{this, "info/desc"};
  Label typeText{this, "info/typeText"};
  Label shuliangText{this, "info/shuliangText"};
  Label diaoluoText{this, "info/diaoluoText"};
  Label tiaojianText{this, "info/tiaojianText"};
  Label jingjieText{this, "info/jingjieText"};
  Label jiesuoText{this, "info/jiesuoText"};
  Label clearText{this, "info/clearText"};
  Label timesText{this, "info/timesText"};
  Button atkBtn{this, "keys/atkBtn", &MapFubenInfoPanel::OnAttackBtnClick, "挑战",
                &MapFubenInfoPanel::WhyNot};
  Button saodangBtn{this, "keys/saodangBtn", &MapFubenInfoPanel::OnSweepBtnClick, "扫荡",
                    &MapFubenInfoPanel::WhyNoSweep};
  Button zuduiFightBtn{this, "keys/zuduiFightBtn", &MapFubenInfoPanel::OnTeamBtnClick, "组队挑战",
                       &MapFubenInfoPanel::WhyNot};

  int id = 0;  // of the place on the map
};
