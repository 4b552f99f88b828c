#pragma once

#include "ui/ItemIcon.h"

struct ShopItemData;

// A row of the furnace's list: an item that the player can forge from smelting value and materials.
class DazaoItemUI final : public Component {
 public:
  void SetItemData(const ShopItemData* offer);
  // Call this for the first row of the list, which forges random equipment as found in dungeons.
  // The table of offers doesn't contain it.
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
