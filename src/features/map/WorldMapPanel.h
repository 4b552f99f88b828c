#pragma once

#include "engine/MapView.h"
#include "engine/Shared.h"
#include "player/worlds.h"
#include "ui/MapLineItemUI.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

namespace GameServerMessage {
struct CastleInfo;
}

// The name of a place on the world map. The picture of the land shows the place itself.
class MapCastleItemUI final : public Component {
 public:
  void SetInfo(const Shared<GameServerMessage::CastleInfo>& castle);

 private:
  void OnFrame(float) override;

  Label castleName{this, "name"};
  Image plate{this, "plate"};        // behind the name
  Image ring{this, "ring"};          // a light on the ground where the player is
  Image village{this, "village"};    // a mark on places where people live
  Image image_false{this, "false"};  // a mark on places that are locked
};

// Mist over a place that the player doesn't know.
class MistItemUI final : public Component {};

class WorldMapPanel final : public SinglePanel<WorldMapPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void ShowCastles();
  void ShowRoutes();
  void CoverUnknownPlaces();
  void ShowPalace(const struct WorldMapData& world);
  void ShowStart(const struct WorldMapData& world);
  void OnCastleClick(int index);
  static void OnChangeBtnClick();
  void OnBackBtnClick();
  void Zoom(bool isIn);

  Button changeBtn{this, "head/changeBtn", &WorldMapPanel::OnChangeBtnClick};
  Button smallBtn{this, "head/smallBtn", [this] { Zoom(false); }, "缩小"};
  Button bigBtn{this, "head/bigBtn", [this] { Zoom(true); }, "放大"};
  Button backBtn{this, "head/backBtn", &WorldMapPanel::OnBackBtnClick, "返回"};
  Nested<MapView> view{this, "view"};
  Image map{this, "view/map"};
  Rows<MapLineItemUI> lines{this, "view/map/lines"};
  Rows<MistItemUI> mists{this, "view/map/mists"};
  Rows<MapCastleItemUI> casteList{this, "view/map/castles", &WorldMapPanel::OnCastleClick};

  // Opens the panel about the office of palace lord.
  static void OpenPost() { MyLauncher::BaseCreatorShow("XianZhiPanel", 2); }
  Group gongdian{this, "gongdian"};
  Button touxiang{this, "gongdian/touxiang", &WorldMapPanel::OpenPost};
  Image portrait{this, "gongdian/touxiang/Image"};
  Label holder{this, "gongdian/name"};
  Button ruzhuBtn{this, "gongdian/ruzhuBtn", &WorldMapPanel::OpenPost, "入驻"};

  int NewWorldIndex = -1;  // the id of the world that is shown
  std::vector<Shared<GameServerMessage::CastleInfo>> shown;
};
