#pragma once

#include "ui/ItemIcon.h"

// A piece of equipment in the list of those that the player wants to take apart. The list passes a
// function that removes the equipment when the player taps it:
//
//   Rows<FenJieInventoryItemUI> chosen{this, "chosen", &YiJianFenJiePanel::RemoveIndex, 5};
//   chosen.Fill(pieces, &FenJieInventoryItemUI::SetInfo);
class FenJieInventoryItemUI final : public Component {
 public:
  void SetInfo(const Shared<InventoryItem>& it);

 private:
  ItemIcon icon{this, "icon"};
  Label itName{this, "Text"};  // the required realm or, if there is none, the level
};
