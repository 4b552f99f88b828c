#include "ui/ItemIcon.h"

#include <fmt/format.h>

#include "config/item.h"
#include "core/ToolManager.h"
#include "player/InventoryItem.h"
#include "rules/gems.h"
#include "rules/quality.h"
#include "theme/Theme.h"
#include "ui/itemgrade.h"

namespace {

constexpr Vec2 upperLeft{0, 1}, upperRight{1, 1}, lowerLeft{0, 0}, lowerRight{1, 0};
constexpr float sealMargin = 5;  // from a seal to the edge of the icon

// Before a page is laid out, only the width in its template is known.
float WidthOf(const SceneObject& icon) {
  const float laidOut = icon.Size().x;
  return laidOut > 0 ? laidOut : icon.GetPlacement().size.x;
}

}  // namespace

void ItemIcon::Show(const Inventory& row, int64_t count) const {
  SetItem(row.name, row.quality);
  SetMark("count", lowerRight, count > 1 ? ToolManager::NumShow(count) : "");
  SetMark("rare", upperRight, row.xiyouIndex == 1 ? "稀" : "");
  SetCorner(GradeOf(row.name));
  ShowGems({});
}

// Shows an item with its improvements: its strength, its gems, and whether it has ascended.
void ItemIcon::Show(const InventoryItem& it) const {
  Show(*it.invetory, it.count);
  if (it.strengthLevel > 0) SetCorner(fmt::format("+{}", it.GetCurStrenghLv()));
  ShowGems(it.holeIDs);
  const bool isAscendedTreasure = it.magicWeaponItem && it.specialSkillLv > 0;
  if (isAscendedTreasure) {
    SetItem(it.invetory->name, Quality::DarkRed);
    SetMark("rare", upperRight, "真");
  }
}

void ItemIcon::Clear(std::string_view usual) const {
  SetPicture(usual.empty() ? "slot" : fmt::format("slot {}", usual));
  for (SceneObject* mark : Object().Children()) mark->SetActive(false);
}

// If the text is so long that it would cover the seal in the other corner, moves that one below it.
void ItemIcon::SetCorner(std::string text) const {
  SetMark("corner", upperLeft, std::move(text));
  const SceneObject* corner = Object().Find("corner");
  SceneObject* other = Object().Find("rare");
  if (!corner || !corner->IsActive() || !other || !other->IsActive()) return;
  const Placement& seal = corner->GetPlacement();
  const float needed = seal.size.x + other->GetPlacement().size.x + 2 * sealMargin;
  const float width = WidthOf(Object());
  if (width > 0 && width < needed)
    other->Arrange([&](Placement& place) { place.position.y = seal.position.y - seal.size.y; });
}

// Shows a short text in a corner of the icon, or hides it if the text is empty. Numbers below stand
// on a soft shadow, and marks above on a seal.
void ItemIcon::SetMark(const char* name, Vec2 corner, std::string text) const {
  SceneObject* mark = Object().Find(name);
  const bool isCount = corner.y == lowerRight.y;
  // Seals cover a part of the icon, so they are smaller on small ones.
  const float iconWidth = WidthOf(Object());
  const float sealHeight = iconWidth > 0 && iconWidth < 70 ? 18 : 23;
  if (!mark) {
    if (text.empty()) return;
    mark = &Object().Make(name);
    mark->Add<Picture>().SetName(isCount ? "count" : "corner-seal");
    mark->Add<Text>();
  }
  TextStyle style = Theme::TextStyleOf(isCount ? "count" : "small");
  style.size = isCount ? 15 : std::round(0.72f * sealHeight);
  style.hasRim = true;
  style.across = style.down = Align::Middle;
  mark->Get<Text>()->SetStyle(style);
  mark->SetActive(!text.empty());
  mark->Get<Text>()->Set(std::move(text));
  // Counts are within the rim.
  const float margin = isCount ? std::round(0.08f * iconWidth) : sealMargin;
  const float height = isCount ? 17 : sealHeight;
  const Vec2 inward = (Vec2{1, 1} - corner * 2) * margin;  // towards the middle of the icon
  const Vec2 size{std::max(height, mark->Get<Text>()->PreferredSize().x + 6), height};
  mark->SetPlacement({corner, corner, /*pivot=*/corner, inward, size, /*floats=*/true});
}

// Shows a small stone for each gem in the item, in the lower left corner: two in each row.
void ItemIcon::ShowGems(const std::vector<int>& holeIDs) const {
  const auto count = std::ranges::count_if(holeIDs, [](int gem) { return gem != 0; });
  for (int i = 0; i < Gems::mostHoles; ++i) {
    const std::string name = fmt::format("gem{}", i + 1);
    SceneObject* mark = Object().Find(name);
    if (!mark) {
      if (i >= count) continue;
      mark = &Object().Make(name);
      mark->Add<Picture>().SetName("stone");
    }
    constexpr float size = 14, gap = 1, margin = 5;
    constexpr int perRow = 2;
    const Vec2 place = Vec2{margin, margin} + Vec2(i % perRow, i / perRow) * (size + gap);
    mark->SetPlacement(
        {lowerLeft, lowerLeft, /*pivot=*/lowerLeft, place, {size, size}, /*floats=*/true});
    mark->SetActive(i < count);
  }
}

void ItemIcon::RaiseGems(float height) const {
  for (int i = 1; i <= Gems::mostHoles; ++i)
    if (SceneObject* mark = Object().Find(fmt::format("gem{}", i)))
      mark->Arrange([=](Placement& place) { place.position.y += height; });
}
