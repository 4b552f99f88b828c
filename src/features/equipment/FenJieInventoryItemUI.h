#pragma once

#include "ui/ItemIcon.h"

// A cell in the list of equipment that the player is about to take apart. A tap on the cell removes
// the equipment from this list:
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
