#pragma once

#include "ui/ItemIcon.h"

// One of the pieces that were chosen to be taken apart. A tap takes it out again:
//
//   Rows<FenJieInventoryItemUI> chosen{this, "chosen", &YiJianFenJiePanel::RemoveIndex, 5};
//   chosen.Fill(pieces, &FenJieInventoryItemUI::SetInfo);
class FenJieInventoryItemUI final : public Component {
 public:
  void SetInfo(const Shared<InventoryItem>& it);

 private:
  ItemIcon icon{this, "icon"};
  Label itName{this, "Text"};  // its realm, or else its level
};
