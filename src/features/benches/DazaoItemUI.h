#pragma once

#include "ui/ItemIcon.h"

struct ShopItemData;

// A row in a list of the furnace, with an item that the player can forge. He pays for it with
// materials and with smelting value, which are points that he gets for smelting old equipment.
class DazaoItemUI final : public Component {
 public:
  void SetItemData(const ShopItemData* offer);
  // Makes this the row for forging random equipment of the kind that players find in dungeons. It
  // is the first row of the list, and isn't in the table shopItemData like the others.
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
