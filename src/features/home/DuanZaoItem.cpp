#include "features/home/DuanZaoItem.h"

#include "config/elixir.h"
#include "config/item.h"
#include "player/itemtexts.h"
#include "ui/screen.h"

// Shows a material of a recipe: how many the player has, and how many he needs.
void DuanZaoItem::SetInfo(int id, int needed) {
  item = id;
  const Inventory& kind = Tables().inventory[id];
  InventoryIcon.Show(kind);
  nameText.SetText(kind.name);
  const int owned = Player().ComputeInventoryNum(id);
  if (owned < needed)
    countText.SetText("<color=red>{}</color>/{}", owned, needed);
  else
    countText.SetText("{}/{}", owned, needed);
}

void DuanZaoItem::OnClick() {
  ToolManager::ShowInventoryCfg(item);
}

std::vector<std::pair<int, int>> MaterialsOf(const PeiFangData& recipe, int times) {
  std::vector<std::pair<int, int>> materials;
  for (size_t i = 0; i < recipe.recipes.size() && i < recipe.numbers.size(); ++i)
    if (Tables().inventory.Find(recipe.recipes[i]))
      materials.emplace_back(recipe.recipes[i], recipe.numbers[i] * times);
  return materials;
}

// Returns the items with which the player pays for using the recipe, or nothing if he has too few.
std::optional<Materials> MaterialsInBag(const PeiFangData& recipe, int times, bool isBoundFirst) {
  int binding = 0;  // GetCostItemsForUseBind sets it
  const auto items =
      Player().GetCostItemsForUseBind(isBoundFirst, recipe.recipes, recipe.numbers, times, binding);
  if (!items) return {};
  constexpr int boundAndUnbound = 2;
  return Materials{.items = *items, .isMixed = binding == boundAndUnbound};
}
