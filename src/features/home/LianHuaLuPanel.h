#pragma once

#include "features/home/DuanZaoItem.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"

// A line in the list of recipes: a type of elixir, or one of its recipes.
class ElixirItemUi final : public Component {
 public:
  struct Line {
    int kind;
    const PeiFangData* recipe;  // nullptr in the line of a type
    bool isOpen;
  };
  void SetInfo(const Line& line);

 private:
  Label nameText{this, "name"};
  Label childText{this, "child"};
  Label arrow{this, "Image"};
};

// The furnace where the player brews elixirs by recipes that he has learned.
class LianHuaLuPanel final : public SinglePanel<LianHuaLuPanel> {
 public:
  void Show() override;
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void OnSecond() override;
  void FillList();
  void OnLineTap(ElixirItemUi::Line line);
  void Choose(const PeiFangData* recipe);
  void ShowRecipe();
  void ShowBrew();
  static std::string WhyNoChange();
  static std::string WhyNothingToTake();
  void OnChangeClick();
  std::string WhyNoBrew() const;  // Returns why no new brew can start, or an empty text.
  void OnBrewClick();
  void SureLianDan(const std::vector<GameServerMessage::PackageItemInfo>& paid);
  void OnStateClick();

  const PeiFangData* data = nullptr;  // the recipe that is shown
  int times = 1;                      // how many elixirs a new brew makes
  int openKind = 0;
  bool wasRunning = false;

  ItemRows<ElixirItemUi, ElixirItemUi::Line> list{this, "list", &LianHuaLuPanel::OnLineTap};
  Image ground{this, "ground"}, none{this, "none"};
  Label jingliText{this, "jingliText"};
  Group main{this, "main"};
  ItemIcon icon{this, "main/icon"};
  Label nameText{this, "main/name"};
  Label descText{this, "main/desc"};
  Label needText{this, "main/tips"};
  Rows<DuanZaoItem> listDuanZaoItem{this, "main/materials", 3};
  Toggle bindToggle{this, "main/costInfo/#Toggle", "使用绑定材料"};
  Label timesText{this, "main/count"};
  Button changeBtn{this, "main/#changeBtn", &LianHuaLuPanel::OnChangeClick, "修改", WhyNoChange};
  Button liandanBtn{this, "main/#liandanBtn", &LianHuaLuPanel::OnBrewClick, "炼丹",
                    &LianHuaLuPanel::WhyNoBrew};
  Label brewText{this, "brew/name"};
  Bar bar{this, "brew/Slider"};
  Label timeText{this, "brew/time"};
  Button stateBtn{this, "brew/#stateBtn", &LianHuaLuPanel::OnStateClick, "", WhyNothingToTake};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};
