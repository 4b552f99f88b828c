#include "config/worldmap.h"
#include "features/palace/grounds.h"
#include "protocol/operations.h"
#include "ui/BaseUI.h"
#include "ui/MyLauncher.h"
#include "ui/Widgets.h"
#include "ui/screen.h"

namespace {

// A world on the map of the immortals. A tap on it takes the player there.
class WorldMapItem final : public Component {
 public:
  void SetInfo(const WorldMapData* row) {
    world = row;
    Object().SetActive(row != nullptr);
    if (!row) return;
    mapName.SetText(row->mapName);
    here.SetActive(row->id == Player().newworldID);
  }

 private:
  // Requests to travel to this world. The reply opens its map.
  void OnBtnClick() {
    if (!world) return;
    Model().CtosUpdateXianZhiInfos(world->id);
    Model().CTosCastleNpcOP(PeopleOp::ChangeWorld, {PeopleOp::ferryman, world->id}, {});
    MyLauncher::HideUi("XianJieWorldMapPanel");
  }

  Label mapName{this, "mapName"};
  Image here{this, "here"};
  Button btn{this, "", &WorldMapItem::OnBtnClick};

  const WorldMapData* world = nullptr;
};

// The page where an immortal chooses one of seven worlds to travel to.
class XianJieWorldMapPanel final : public BaseUI {
  void OnUpdateShow(Any, Args) override {
    constexpr int worlds[] = {2, 3, 4, 5, 6, 10, 15};
    int number = 0;
    for (const int world : worlds) items[++number]->SetInfo(Tables().worldMapDatas.Find(world));
  }

  Many<Nested<WorldMapItem>> items{this, "map/world01", 7};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterWorldChoice() {
  MyLauncher::Add<XianJieWorldMapPanel>("XianJieWorldMapPanel", "仙界");
}
