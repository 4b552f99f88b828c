#pragma once

#include "ui/ItemIcon.h"

// A treasure, or a spirit soul, with its name.
class FaBaoItem final : public Component {
 public:
  void SetInfo(const InventoryItem& treasure);
  void SetLingPo(const Inventory* it);
  void Hide(const std::string& prompt = {});

 private:
  ItemIcon Icon{this, "Icon"};
  Label Name{this, "Name"};
};
