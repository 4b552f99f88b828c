#pragma once

#include "protocol/bag.h"
#include "ui/ItemIcon.h"

// A material of a recipe, with how much of it the player has and needs.
class DuanZaoItem final : public Component {
 public:
  void SetInfo(int id, int needed);

 private:
  void OnClick();

  int item = 0;

  ItemIcon InventoryIcon{this, "InventoryIcon"};
  Label countText{this, "count"};
  Label nameText{this, "Text"};
  Button btn{this, "", &DuanZaoItem::OnClick};
};

struct PeiFangData;

// Returns what is needed to use the recipe `times` times, as item ids and counts.
std::vector<std::pair<int, int>> MaterialsOf(const PeiFangData& recipe, int times);

struct Materials {
  std::vector<GameServerMessage::PackageItemInfo> items;
  bool isMixed;  // The player has bound and unbound pieces of the same material.
};
std::optional<Materials> MaterialsInBag(const PeiFangData& recipe, int times, bool isBoundFirst);
