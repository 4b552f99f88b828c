#pragma once

#include "ui/ItemIcon.h"
#include "ui/OlderPanel.h"

enum class EquipType : int32_t;

// The character tab: what the main character wears, how strong he is, and the ways to grow.
class CharacterPanelUI final : public OlderPanel<CharacterPanelUI> {
 public:
  void UpdateShow() override;
  void UpdateShowEquip();

 private:
  void OnCreate() override;
  void OnSlot(EquipType type);
  void OnFaShenBtnClick();
  void OnGubaoBtnClick();

  // A place for a piece of equipment; the mark says that the bag holds one for it.
  struct Slot {
    EquipType type;
    ItemIcon icon;
    Image mark;
  };
  Slot MakeSlot(const std::string& path, EquipType type);

  Image photo{this, "charPhoto/photo"};
  Label chenghaoText{this, "charPhoto/chenghaoImage/Text"};
  Image chenghaoImage{this, "charPhoto/chenghaoImage"};
  Label jingjieText{this, "charPhoto/jingjieImage/Text"};
  Label powerText{this, "PowerBg/PowerText/Text"};
  Label xiayiText{this, "PowerBg/xiayiIcon/Text"};
  Image xiayiImage{this, "PowerBg/xiayiIcon"};
  std::vector<Slot> slots;
  Many<Label> proTextList{this, "proBg/pro01", 12};

  Button shizhuangBtn{this, "charPhoto/shizhuangBtn",
                      [] { MyLauncher::Show("ChangeShizhuangPanel"); }, "时装"};
  Button qiehuanBtn{this, "charPhoto/qiehuanBtn", "换装"};
  Button skillBtn{this, "skillBtn", "功法"};
  Button chenghaoBtn{this, "chenghaoBtn", [] { MyLauncher::Show("ChengHaoPanel"); }, "称号"};
  Button jingjieBtn{this, "jingjieBtn", [] { MyLauncher::Show("JingJieBg"); }, "境界"};
  Button fabaoBtn{this, "fabaoBtn", [] { MyLauncher::Show("YueliBg"); }, "阅历"};
  Button proInfoBtn{this, "proBg/Button", [] { MyLauncher::Show("ProInfoBg"); }, "详细属性"};
  Button fashenEquipBtn{this, "fashenEquipBtn", &CharacterPanelUI::OnFaShenBtnClick, "法身"};
  Button gubaoBtn{this, "gubaoBtn", &CharacterPanelUI::OnGubaoBtnClick, "古宝"};
};
