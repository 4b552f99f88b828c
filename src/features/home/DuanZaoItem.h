#pragma once

#include "ui/ItemIcon.h"

// A material of a recipe, with how many there are and how many it takes. A tap opens its sheet.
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

// The materials for so many pieces, as pairs of item and count.
std::vector<std::pair<int, int>> MaterialsOf(const PeiFangData& recipe, int times);
