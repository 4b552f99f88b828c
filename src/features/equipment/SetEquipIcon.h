#pragma once

#include "ui/ItemIcon.h"

// A piece of equipment with the name of its place beneath.
class SetEquipIcon final : public Component {
 public:
  void SetEquipIconShow(const InventoryItem& it);
  void SetEquipIconShow(int id);  // a piece that nobody owns
  void SetText(const std::string& text) { buweiText.SetText(text); }

 private:
  ItemIcon equipedIcon{this, "equipIcon"};
  Label buweiText{this, "buweiText"};
};
