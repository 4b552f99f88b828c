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

// A place on the world map. `sign` shows its type, such as houses for a town.
class MapCastleItemUI final : public Component {
 public:
  void SetInfo(const Shared<GameServerMessage::CastleInfo>& castle);

 private:
  void OnFrame(float) override;

  Label castleName{this, "name"};
  Image sign{this, "sign"};
  Image plate{this, "plate"};        // behind the name
  Image ring{this, "ring"};          // a light behind the place where the player is
  Image image_false{this, "false"};  // a mark on places that are locked
};

class WorldMapPanel final : public SinglePanel<WorldMapPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void ShowCastles();
  void ShowRoutes();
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
