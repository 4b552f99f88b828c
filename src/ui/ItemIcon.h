#pragma once

#include "engine/Shared.h"
#include "ui/Widgets.h"

class InventoryItem;
struct Inventory;

// An item as a seal in the colour of its quality:
//
//   ItemIcon icon{this, "icon", &ShopRow::OnIconClick};
//   icon.Show(row, 3);
class ItemIcon : public Image {
 public:
  using Image::Image;

  template <class Owner, HandlerOf<Owner> Handler>
  ItemIcon(Owner* panel, std::string_view path, Handler onClick) : Image(panel, path) {
    auto& area = Object().GetOrAdd<TouchArea>();
    area.isShrinking = true;
    area.tapped.Add({panel, onClick});
  }

  void Show(const Inventory& row, int64_t count = 1) const;  // written on it from 2 on
  void Show(const InventoryItem& it) const;  // with its enhancement, its gems and the like
  void Clear() const;                        // an empty slot

  // What else stands on it, in its upper left corner.
  void SetCorner(std::string text) const;

 private:
  void SetMark(const char* name, Vec2 corner, std::string text) const;
  void ShowGems(const std::vector<int>& holeIDs) const;
};
