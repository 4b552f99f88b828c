#pragma once

#include "engine/Schedule.h"
#include "features/dungeons/FloorChallenge.h"
#include "ui/OwnLook.h"
#include "ui/Widgets.h"

// The buttons on a tower's panel, for example to reset the tower:
//
//   Nested<TowerButtons> keys{this, "keys"};
//   keys->Show(tower);
class TowerButtons : public Component {
 public:
  void Show(const FloorChallenge& shown);

 private:
  void OnCreate() override;
  void OnPaihangClick();

  OwnLook look{this, "TowerButtons"};
  Label timesText{this, "TowerButtons/timesText"};
  Label numText{this, "TowerButtons/numText"};
  Button addTimesBtn{this, "TowerButtons/addTimesBtn", [this] { tower.BuyReset(); }, "购买",
                     [this] { return tower.WhyNoPurchase(); }};
  Button saodangBtn{this, "TowerButtons/row/saodangBtn", [this] { tower.Sweep(); }, "扫荡",
                    [this] { return tower.WhyNothingSwept(); }};
  Button chongzhiBtn{this, "TowerButtons/row/chongzhiBtn", [this] { tower.Reset(); }, "重置",
                     [this] { return tower.WhyNoReset(); }};
  Button paihangBtn{this, "TowerButtons/row/paihangBtn", &TowerButtons::OnPaihangClick, "排行"};

  FloorChallenge tower{0};
  Delay pause;  // the pause between two requests for the ranking
};
