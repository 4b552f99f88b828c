#pragma once

#include "config/home.h"
#include "player/records/artsrecords.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct DongfuDataItem;

// A formation, a method, a score or a recipe: to be learned from its book, or put to use.
class DongfuChooseItemUI final : public Component {
 public:
  void SetInfo(const DongfuDataItem& item);

 private:
  void ShowKnown(const DongfuData& row);
  void ShowUnknown(const DongfuData& row);
  std::string WhyNot() const;
  void OnBtnClick();  // use it, or learn it

  DongfuDataItem item;

  Image equipIcon{this, "EquipIcon/equipIcon"};
  Label nameText{this, "Image/nameText"};
  Label activeText{this, "Image/activeText"};
  Label descText{this, "descText"};
  Label laiyuanText{this, "laiyuanText"};
  Button btn{this, "Button", &DongfuChooseItemUI::OnBtnClick, "参悟", &DongfuChooseItemUI::WhyNot};
};

// The list of formations, methods, scores or recipes: those that the player knows, and those that
// he could learn.
class DongfuChooseListPanel final : public SinglePanel<DongfuChooseListPanel> {
 public:
  using SinglePanel::Show;
  void Show(DongfuType kind);
  void UpdateShow() override;

 private:
  void Turn(int by);

  DongfuType type = DongfuType::Canwu;
  int index = 1, indexLength = 1;  // the page, and how many there are

  Label titleText{this, "title"};
  Rows<DongfuChooseItemUI> listGo{this, "list"};
  Label noneText{this, "noneText"};
  Group pager{this, "Info"};
  Button lastBtn{this, "Info/lastBtn", [this] { Turn(-1); }, "上一页"};
  Label indexText{this, "Info/indexText"};
  Button nextBtn{this, "Info/nextBtn", [this] { Turn(1); }, "下一页"};
  Button backBtn{this, "Bg/backBtn", [this] { Hide(); }};
};
