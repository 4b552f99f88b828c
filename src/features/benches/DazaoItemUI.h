#pragma once

#include "ui/ItemIcon.h"

struct ShopItemData;

// A row in a list of the furnace, with an item that the player can forge. This costs smelting
// value, the points that he gets for smelting old equipment, and materials.
class DazaoItemUI final : public Component {
 public:
  void SetItemData(const ShopItemData* offer);
  // Call this for the first row of the list. It forges random equipment of the kind that players
  // find in dungeons, and has no row in the table shopItemData.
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
