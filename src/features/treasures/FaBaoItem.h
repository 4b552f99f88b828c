#pragma once

#include "ui/ItemIcon.h"

// A cell with a treasure (fabao). While it is empty, a text asks the player to choose one.
class FaBaoItem final : public Component {
 public:
  void SetInfo(const InventoryItem& treasure);
  void SetLingPo(const Inventory* it);
  void Hide(const std::string& prompt = {});

 private:
  ItemIcon Icon{this, "Icon"};
  Label Name{this, "Name"};
};
