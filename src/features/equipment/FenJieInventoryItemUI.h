#pragma once

#include "ui/ItemIcon.h"

// An item in the list of equipment to take apart. A tap removes it from the list.
class FenJieInventoryItemUI final : public Component {
 public:
  void SetInfo(const Shared<InventoryItem>& it);

 private:
  ItemIcon icon{this, "icon"};
  Label itName{this, "Text"};  // the required realm or, if there is none, the level
};
