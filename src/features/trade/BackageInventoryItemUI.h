#pragma once

#include "ui/ItemIcon.h"

// A slot of the player's storehouse or bag, with an item and its name.
class BackageInventoryItemUI final : public Component {
 public:
  void SetInventoryItem(const Shared<InventoryItem>& it);  // nullptr for an empty slot

 private:
  void OnCreate() override { Object().GetOrAdd<TouchArea>().isShrinking = true; }

  ItemIcon image{this, "Image"};
  Label nameText{this, "nameText"};
};
