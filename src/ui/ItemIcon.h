#pragma once

#include <string_view>

#include "engine/Shared.h"
#include "ui/Widgets.h"

class InventoryItem;
struct Inventory;

// The icon of an item, in the colour of its quality:
//
//   ItemIcon icon{this, "icon", &ShopRow::OnIconClick};
//   icon.Show(row, 3);  // three of this item
class ItemIcon : public Image {
 public:
  using Image::Image;

  template <class Owner, HandlerOf<Owner> Handler>
  ItemIcon(Owner* panel, std::string_view path, Handler onClick) : Image(panel, path) {
    auto& area = Object().GetOrAdd<TouchArea>();
    area.isShrinking = true;
    area.tapped.Add({panel, onClick});
  }

  void Show(const Inventory& row, int64_t count = 1) const;  // shows the count if it is more than 1
  void Show(const InventoryItem& it) const;  // also shows its enhancement level and its gems
  // Shows an empty slot, with the faint outline of `usual`, the kind of item that belongs there.
  void Clear(std::string_view usual = {}) const;

  // Shows a short text in the upper left corner, such as "+12" for enhanced equipment.
  void SetCorner(std::string text) const;

  // Raises the gems above a text at the lower edge, until the next item is shown.
  void RaiseGems(float height) const;
  static constexpr float gemsWidth = 29;  // of two gems

 private:
  void SetMark(const char* name, Vec2 corner, std::string text) const;
  void ShowGems(const std::vector<int>& holeIDs) const;
};
