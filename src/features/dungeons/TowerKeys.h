#pragma once

#include "engine/Schedule.h"
#include "features/dungeons/FloorChallenge.h"
#include "ui/OwnLook.h"
#include "ui/Widgets.h"

// The buttons on a tower's panel, for example to reset the tower:
//
//   Nested<TowerKeys> keys{this, "keys"};
//   keys->Show(tower);
class TowerKeys : public Component {
 public:
  void Show(const FloorChallenge& shown);

 private:
  void OnCreate() override;
  void OnPaihangClick();

  OwnLook look{this, "TowerKeys"};
  Label timesText{this, "TowerKeys/timesText"};
  Label numText{this, "TowerKeys/numText"};
  Button addTimesBtn{this, "TowerKeys/addTimesBtn", [this] { tower.BuyReset(); }, "购买",
                     [this] { return tower.WhyNoPurchase(); }};
  Button saodangBtn{this, "TowerKeys/row/saodangBtn", [this] { tower.Sweep(); }, "扫荡",
                    [this] { return tower.WhyNothingSwept(); }};
  Button chongzhiBtn{this, "TowerKeys/row/chongzhiBtn", [this] { tower.Reset(); }, "重置",
                     [this] { return tower.WhyNoReset(); }};
  Button paihangBtn{this, "TowerKeys/row/paihangBtn", &TowerKeys::OnPaihangClick, "排行"};

  FloorChallenge tower{0};
  Delay rest;  // the pause between two requests for the ranking
};
