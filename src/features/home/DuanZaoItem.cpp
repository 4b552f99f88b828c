#include "features/home/DuanZaoItem.h"

#include "config/elixir.h"
#include "config/item.h"
#include "player/itemtexts.h"
#include "ui/screen.h"

void DuanZaoItem::SetInfo(int id, int count) {
  item = id;
  const Inventory& kind = Tables().inventory[id];
  const int have = Player().ComputeInventoryNum(id);
  InventoryIcon.Show(kind);
  nameText.SetText(kind.name);
  countText.SetText(
      fmt::format(fmt::runtime(have < count ? "<color=red>{}</color>/{}" : "{}/{}"), have, count));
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
