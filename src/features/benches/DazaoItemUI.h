#pragma once

#include "ui/ItemIcon.h"

struct ShopItemData;

// Something that the furnace forges from smelting value and materials.
class DazaoItemUI final : public Component {
 public:
  void SetItemData(const ShopItemData* offer);
  // For the first row of the list, which is no offer of the table: it forges a random piece from
  // the dungeons.
  void SetDungeonPiece();
  static std::string WhyNoDungeonPiece();

 private:
  void UpdateShow();
  std::string WhyNot() const;
  void OnBtnClick();

  Image titleIcon{this, "icon"};
  Label nameText{this, "nameText"};
  Label conditionText{this, "conditionText"};
  Label descText{this, "descText"};
  Button getBtn{this, "GetBtn", &DazaoItemUI::OnBtnClick, "打造", &DazaoItemUI::WhyNot};

  const ShopItemData* shopItemData = nullptr;
};
