#pragma once

#include "ui/SinglePanel.h"

// The panel of a dungeon on the world map, for one player or a team.
class MapFubenInfoPanel final : public SinglePanel<MapFubenInfoPanel> {
 public:
  void Show(int castleID);
  void UpdateShow() override;

 private:
  using Panel::Show;

  void OnCreate() override;
  std::string WhyNoEntry() const;
  std::string WhyNoSweep() const;
  // Returns whether the player can start a fight now. If not, shows a message.
  static bool FuBenBtn();
  void OnAttackBtnClick();
  void OnSweepBtnClick();
  void OnTeamBtnClick();

  Label title{this, "title"};
  Image view{this, "view"};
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
                &MapFubenInfoPanel::WhyNoEntry};
  Button saodangBtn{this, "keys/saodangBtn", &MapFubenInfoPanel::OnSweepBtnClick, "扫荡",
                    &MapFubenInfoPanel::WhyNoSweep};
  Button zuduiFightBtn{this, "keys/zuduiFightBtn", &MapFubenInfoPanel::OnTeamBtnClick, "组队挑战",
                       &MapFubenInfoPanel::WhyNoEntry};

  int id = 0;  // the id of the dungeon's place on the map
};
