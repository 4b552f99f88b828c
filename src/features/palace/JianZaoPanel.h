#pragma once

#include <array>
#include <vector>

#include "config/home.h"
#include "engine/MapView.h"
#include "player/records/palacerecords.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

enum class JianZaoPattern {
  None,         // the player looks at his own palace
  Edit,         // he can choose a building to move it
  EditJianZao,  // he is choosing a place for a building
  Enjoy         // he visits another player's palace
};

// A building on the map of the palace, with its name.
class GongDianItem final : public Component {
 public:
  void SetInfo(const JIanZaoData& row);
  // Places the building on the map. `point` is the position of its upper left cell.
  void StandAt(const JIanZaoData& row, Vec2 point);

 private:
  Image icon{this, "icon"};
  Image light{this, "light"};
  Label name{this, "board/Text"};
  bool isGlowing = false;
};

// Marks the cells where the player can build, while he places a building.
class BuildingGround final : public Component {
  void OnDraw(Screen& screen, float alpha) override;
};

// The palace of a player who has become immortal. He places its buildings on a grid.
class JianZaoPanel final : public SinglePanel<JianZaoPanel, BaseUI>, public CatchesUp {
 public:
  using Cell = JianZaoInfo::Cell;

  static constexpr int gridsize = 30;

  bool IsVisit() const { return pattern == JianZaoPattern::Enjoy; }
  void JianZaoGongDian(const JIanZaoData& row);  // lets the player choose a place for a building
  void EndEditing();

 private:
  void OnCreate() override;
  void OnShow(Any isOwn, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  void OnHide(Any param1) override;
  void CatchUp() override;
  void OnFrame(float seconds) override;
  void Enter(bool isOwn);
  void Drift(int cloud);
  std::array<std::pair<int, GongDianItem*>, 4> FixedBuildings() const;
  void ShowFixedBuildings();
  void ShowHalls();

  void SetPattern(JianZaoPattern value);
  void OnEditBtnClick();
  void OnClick(Cell cell);
  void OnHallClick(int index);
  void OnFixedClick(int id);
  void Open(const Shared<JianZaoInfo>& building);
  Cell CellAtPointer() const;
  bool IsOccupied(Cell cell) const;

  void StartTaiBai();
  void OnDecreeClick();
  void OnTaiBaiBtnClick();
  void OnButton_dongfuBtnClick();

  Nested<MapView> view{this, "#ScrollView"};
  Group _Conent{this, "#ScrollView/#Conent"};
  Many<Image> clouds{this, "#ScrollView/#Conent/yun01", 3};
  Nested<BuildingGround> ground{this, "#ScrollView/#Conent/#gridImg"};
  Nested<GongDianItem> wanxianlou{this, "#ScrollView/#Conent/wanxianlou"};
  Nested<GongDianItem> pantaoyuan{this, "#ScrollView/#Conent/pantaoyuan"};
  Nested<GongDianItem> yushouyuan{this, "#ScrollView/#Conent/yushouyuan"};
  Nested<GongDianItem> sanjietongdao{this, "#ScrollView/#Conent/sanjietongdao"};
  Rows<GongDianItem> halls{this, "#ScrollView/#Conent/halls", &JianZaoPanel::OnHallClick};
  Group footprint{this, "#ScrollView/#Conent/#jianzaoDituGo"};
  Rows<Picture> markers{this, "#ScrollView/#Conent/#jianzaoDituGo/cells"};
  Nested<GongDianItem> inHand{this, "#ScrollView/#Conent/#jianzaoDituGo/#gongdianItem"};

  Label daochangName{this, "Image/#daochangName"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
  Button editBtn{this, "#editBtn", &JianZaoPanel::OnEditBtnClick, "编辑"};
  Button dongfuBtn{this, "#dongfuBtn", &JianZaoPanel::OnButton_dongfuBtnClick, "洞府"};
  Image DongFuIcon{this, "#dongfuBtn/#DongFuIcon"};
  Button taibaiBtn{this, "#taibaiBtn", &JianZaoPanel::OnTaiBaiBtnClick};
  Image messenger{this, "messenger"};
  Button huodongImg{this, "huadongImg", &JianZaoPanel::OnDecreeClick};
  Label decreeTitle{this, "huadongImg/title"};
  Label decree{this, "huadongImg/text"};

  bool wasEntered = false;
  JianZaoPattern pattern = JianZaoPattern::None;
  const JIanZaoData* data = nullptr;       // the building that the player is placing, or nullptr
  Shared<JianZaoInfo> moved;               // that building at its old place, or nullptr if it's new
  std::vector<Shared<JianZaoInfo>> shown;  // the buildings on the grid, in the order of `halls`
  int passes = 0;                          // how often a cloud has crossed the sky
  Tween arrival;                           // the movement of the messenger
};
