#pragma once

#include "config/home.h"
#include "player/records/artsrecords.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A row in a list of skills that the player has learned from a book, or could learn.
class DongfuChooseItemUI final : public Component {
 public:
  void SetInfo(const DongfuDataItem& item);

 private:
  void ShowKnown(const DongfuData& row);
  void ShowUnknown(const DongfuData& row);
  std::string WhyNoStart() const;
  void OnBtnClick();

  DongfuDataItem item;

  Image equipIcon{this, "EquipIcon/equipIcon"};
  Label nameText{this, "Image/nameText"};
  Label activeText{this, "Image/activeText"};
  Label descText{this, "descText"};
  Label laiyuanText{this, "laiyuanText"};
  Button btn{this, "Button", &DongfuChooseItemUI::OnBtnClick, "参悟",
             &DongfuChooseItemUI::WhyNoStart};
};

// Lists what the player can study in his cave, such as formations or elixir recipes.
class DongfuChooseListPanel final : public SinglePanel<DongfuChooseListPanel> {
 public:
  using SinglePanel::Show;
  void Show(DongfuType kind);
  // Closes the list if the player has just begun a study from it.
  void CloseAfter(int study);
  void UpdateShow() override;

 private:
  std::vector<DongfuDataItem> Subjects() const;
  void Turn(int by);

  DongfuType type = DongfuType::Canwu;
  int index = 1, indexLength = 1;  // the number of the page, and how many pages there are

  Label titleText{this, "title"};
  Rows<DongfuChooseItemUI> listGo{this, "list"};
  Label noneText{this, "noneText"};
  Group pager{this, "Info"};
  Button lastBtn{this, "Info/lastBtn", [this] { Turn(-1); }, "上一页"};
  Label indexText{this, "Info/indexText"};
  Button nextBtn{this, "Info/nextBtn", [this] { Turn(1); }, "下一页"};
  Button backBtn{this, "Bg/backBtn", [this] { Hide(); }};
};
