#pragma once

#include "features/home/DuanZaoItem.h"
#include "ui/Dropdown.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"

// A cell with a piece of equipment that the player can forge.
class LianQiItemUI final : public Component {
 public:
  void SetInfo(const PeiFangData* recipe);

 private:
  ItemIcon icon{this, "icon"};
  Label nameText{this, "name"};
  Label desc{this, "desc"};
};

// The panel where the player forges equipment that belongs to a set.
class LianQiPanel final : public SinglePanel<LianQiPanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  void SetUpDate(int recipe);  // Call it when forging has succeeded or failed.

 private:
  void OnCreate() override;
  void OnSetChange();
  void Choose(const PeiFangData* recipe);
  void ShowRecipe();
  void ShowStones();
  std::string WhyNoStones() const;
  std::string WhyNoForging() const;
  void OnPutInClick();
  void OnHelpClick();
  void OnForgeClick();
  void SureLianZhi(const std::vector<GameServerMessage::PackageItemInfo>& paid);

  const PeiFangData* data = nullptr;  // the recipe that is shown
  int putInTimes = 0;                 // how many portions of stones the player adds

  Dropdown dropdown{this, "Dropdown", &LianQiPanel::OnSetChange};
  Label jingliText{this, "jingliText"};
  ItemRows<LianQiItemUI, const PeiFangData*> listGo{this, "list", &LianQiPanel::Choose, 2};
  Group infoBg{this, "infoBg"};
  ItemIcon icon{this, "infoBg/icon"};
  Label nameText{this, "infoBg/name"};
  Label descText{this, "infoBg/desc"};
  Label skillText{this, "infoBg/tips01"};
  Label needText{this, "infoBg/tips02"};
  Label costText{this, "infoBg/cost"};
  Rows<DuanZaoItem> listDuanZaoItemUI{this, "infoBg/materials", 4};
  ItemIcon stoneIcon{this, "infoBg/qianghuaIcon/#ItemIcon"};
  Label stoneText{this, "infoBg/qianghuaIcon/count"};
  Label stoneHint{this, "infoBg/tips03"};
  Toggle bindToggle{this, "infoBg/#Toggle02", "使用绑定材料"};
  Toggle hideToggle{this, "infoBg/#Toggle", "匿名打造"};
  Button putInBtn{this, "infoBg/#putInBtn", &LianQiPanel::OnPutInClick, "放入",
                  &LianQiPanel::WhyNoStones};
  Button lianzhiBtn{this, "infoBg/#lianzhiBtn", &LianQiPanel::OnForgeClick, "锻造",
                    &LianQiPanel::WhyNoForging};
  Button helpBtn{this, "Button", &LianQiPanel::OnHelpClick, "帮助"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};
