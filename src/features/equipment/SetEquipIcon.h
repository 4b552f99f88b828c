#pragma once

#include "ui/ItemIcon.h"

// The icon of a piece of equipment, with its type below it, such as 头盔 (helmet).
class SetEquipIcon final : public Component {
 public:
  void SetEquipIconShow(const InventoryItem& it);
  void SetEquipIconShow(int id);  // shows a type of equipment that nobody owns
  void SetText(const std::string& text) { buweiText.SetText(text); }

 private:
  ItemIcon equipedIcon{this, "equipIcon"};
  Label buweiText{this, "buweiText"};
};
