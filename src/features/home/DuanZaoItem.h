#pragma once

#include "ui/ItemIcon.h"

// A material of a recipe, with how much of it the player has and how much he needs. A tap opens the
// details of the material.
class DuanZaoItem final : public Component {
 public:
  void SetInfo(int id, int count);

 private:
  void OnClick();

  int item = 0;

  ItemIcon InventoryIcon{this, "InventoryIcon"};
  Label countText{this, "count"};
  Label nameText{this, "Text"};
  Button btn{this, "", &DuanZaoItem::OnClick};
};

struct PeiFangData;

// Returns the items that are needed to follow the recipe `times` times, as pairs of item id and
// count.
std::vector<std::pair<int, int>> MaterialsOf(const PeiFangData& recipe, int times);
