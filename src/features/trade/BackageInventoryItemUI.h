#pragma once

#include "ui/ItemIcon.h"

// A cell with an owned item and its name, or an empty slot. The storehouse has them, and the
// furnace for pills.
class BackageInventoryItemUI final : public Component {
 public:
  void SetInventoryItem(const Shared<InventoryItem>& it);  // nullptr for an empty slot

 private:
  ItemIcon image{this, "Image"};
  Label nameText{this, "nameText"};
};
