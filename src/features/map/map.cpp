#include "features/map/map.h"

#include "config/home.h"
#include "features/map/MapChoosePanel.h"
#include "features/map/MapFubenInfoPanel.h"
#include "features/map/MapInfoPanel.h"
#include "features/map/TownPanel.h"
#include "features/map/WorldMapPanel.h"
#include "player/records/palacerecords.h"
#include "protocol/operations.h"
#include "ui/BaseUI.h"
#include "ui/screen.h"

namespace {

// The panel in an immortal's palace from which he returns to the mortal world.
class SanJieTongDaoPanel final : public BaseUI {
  void OnShow(Any param1, Any, Args) override;
  void GoDown();

  Label tileText{this, "tileText"};
  Button Button_closeBtn{this, "#closeBtn", [this] { Hide(); }};
  Button Button_xiafan{this, "#xiafan", &SanJieTongDaoPanel::GoDown, "下凡",
                       [] { return Player().XianFanMapFlag == 0 ? "你已身在人间" : ""; }};
};

void SanJieTongDaoPanel::OnShow(Any param1, Any, Args) {
  const auto building = Param<Shared<JianZaoInfo>>(param1);
  if (building && building->data) tileText.SetText(building->data->name);
}

void SanJieTongDaoPanel::GoDown() {
  Model().CTosCastleNpcOP(PeopleOp::ChangeRealm, {PeopleOp::ferryman, PeopleOp::Downwards}, {});
  Hide();
}

}  // namespace

// Registers the pages of the map, the handlers of replies, and the questions that people there ask.
void RegisterMap() {
  AddMapAnswers();
  AddNpcQuestions();
  MyLauncher::Add<MapChoosePanel>("MapChoosePanel", "切换地图");
  MyLauncher::Add<SanJieTongDaoPanel>("SanJieTongDaoPanel", "三界通道");
  MyLauncher::Add<WorldMapPanel>("WorldMapPanel", "世界地图");
  MyLauncher::Add<MapInfoPanel>("MapInfoPanel", "探索");
  MyLauncher::Add<MapFubenInfoPanel>("MapFubenInfoPanel", "副本");
  MyLauncher::Add<MapNpcPanel>("MapNpcPanel", "城镇");
  MyLauncher::Add<PengLaiPanel>("PengLaiPanel", "蓬莱仙岛").LooksLike("MapNpcPanel");
}
