#pragma once

#include "ui/ItemRows.h"
#include "ui/OwnLook.h"

struct MenpaiData;

// A row for a sect that the player can join, with the reputation that it requires.
class MenpaiChooseItemUI final : public Component {
 public:
  void SetInfo(int menpaiID);

 private:
  void OnDeleBtnClick();

  Image land{this, ""};
  Label nameText{this, "nameText"};
  Label conditionText{this, "conditionText"};
  Label descText{this, "descText"};
  Image seal{this, "seal"};
  Group jiyuan{this, "jiyuan"};
  Label jiyuanTips{this, "jiyuan/jiyuanTips"};
  Button deleBtn{this, "deleBtn", &MenpaiChooseItemUI::OnDeleBtnClick, "移除"};

  const MenpaiData* menpaiData = nullptr;
};

// The list of sects that the player can join. A tap requests the sect's details.
class SectChoice final : public Component {
 public:
  void UpdateShow();

 private:
  void OnRowClick(int id);

  OwnLook look{this, "SectChoice"};
  Label mingshengText{this, "SectChoice/mingshengText"};
  Label menpaiNumText{this, "SectChoice/menpaiNumText"};
  Label tipsText{this, "SectChoice/tipsText"};
  ItemRows<MenpaiChooseItemUI, int> list{this, "SectChoice/list", &SectChoice::OnRowClick};
};
