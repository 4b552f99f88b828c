#pragma once

#include <set>

#include "engine/Shared.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"

struct ChenghaoItem;

// The icon of a title, which is darker until the player has earned the title.
class ChenghaoItemUI final : public Component {
 public:
  void SetInfo(const Shared<ChenghaoItem>& title);
  void SetChosen(bool isChosen) const { chosenShow.SetActive(isChosen); }

 private:
  Image chosenShow{this, "chosenshow"};
  Image icon{this, "Image"};
  Label nameText{this, "nameText"};
  Image equipTips{this, "EquipTips"};
  Image itemMask{this, "ItemMask"};
  Label leftTimeText{this, "leftTimeText"};
};

// The page with the titles (chenghao) that the player can earn, such as 'lucky star'.
class ChengHaoPanel final : public SinglePanel<ChengHaoPanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  // Shows the title that was just earned, put on or lost, unless the player has selected another.
  void ShowNews(int id) {
    if (!isTapped) Choose(id);
  }

 private:
  void OnCreate() override;
  void OnSecond() override { UpdateShow(); }  // updates the time that is left
  void Choose(int id) {
    chosen = id;
    UpdateShow();
  }
  void OnTitleTap(Shared<ChenghaoItem> title);
  void ShowWorn();
  void ShowChosen(const ChenghaoItem& title);
  void ReportExpired();
  std::string WhyNotWearable() const;
  void OnEquipBtnClick();

  int chosen = 0;
  bool isTapped = false;                // the player has chosen the title himself
  std::set<std::pair<int, int>> ended;  // reported expired titles, each with its start time

  Image titleChenghaoIcon{this, "TitleInfoBg/EquipedChenghaoIcon"};
  Label wornName{this, "TitleInfoBg/EquipedChenghaoIcon/Text"};
  Label titleProInfoText{this, "TitleInfoBg/proInfoBg/Text"};
  ItemRows<ChenghaoItemUI, Shared<ChenghaoItem>> titles{this, "list", &ChengHaoPanel::OnTitleTap,
                                                        3};
  Label noneText{this, "noneText"};
  Label addProInfoText{this, "InfoBg/AddProBg/Text"};
  Label equipProinfoText{this, "InfoBg/EquipProBg/Text"};
  Label getConditionText{this, "InfoBg/GetConditionBg/Text"};
  Button equipBtn{this, "InfoBg/Button", &ChengHaoPanel::OnEquipBtnClick, "佩戴",
                  &ChengHaoPanel::WhyNotWearable};
  Button closeBtn{this, "backBtn", [this] { Hide(); }};
};
