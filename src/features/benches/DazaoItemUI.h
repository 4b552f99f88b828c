#pragma once

#include "ui/ItemIcon.h"

struct ShopItemData;

// A list row with an item that the player can forge at the furnace.
class DazaoItemUI final : public Component {
 public:
  void SetItemData(const ShopItemData* offer);
  void SetDungeonPiece();  // shows the offer to forge a random piece of dungeon equipment
  static std::string WhyNoDungeonPiece();

 private:
  void UpdateShow();
  std::string WhyNoForging() const;
  void OnBtnClick();
  static void AskForDungeonPiece();

  Image titleIcon{this, "icon"};
  Label nameText{this, "nameText"};
  Label conditionText{this, "conditionText"};
  Label descText{this, "descText"};
  Button getBtn{this, "GetBtn", &DazaoItemUI::OnBtnClick, "打造", &DazaoItemUI::WhyNoForging};

  const ShopItemData* shopItemData = nullptr;  // nullptr for the dungeon equipment
};
