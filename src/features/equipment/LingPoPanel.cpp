#include "features/equipment/LingPoPanel.h"

#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "player/InventoryItem.h"
#include "rules/attackrange.h"
#include "ui/screen.h"

namespace {

// Returns the text of the button beside an item, such as 种植 (plant) for seeds.
const char* VerbFor(InventoryType type) {
  switch (type) {
    case InventoryType::SkillBook:
      return "学习";
    case InventoryType::Herbs:
      return "种植";
    case InventoryType::LingPo:
    case InventoryType::GuanZhuShi:
      return "镶嵌";
    default:
      return "选择";
  }
}

// Returns the attributes that this soul gives to equipment, and the spirit energy that it needs.
std::string SoulText(const Inventory& soul) {
  const std::string energy = fmt::format("灵气：{}", soul.baseLingQi);
  if (HasAttackRange(soul)) {
    const int highest = soul.proNums[0], lowest = soul.proNums[1];
    return fmt::format("属性：攻击:{}-{}\n", lowest, highest) + energy;
  }
  std::string text;
  for (size_t i = 0; i < soul.proTypes.size() && i < soul.proNums.size(); ++i)
    text += fmt::format("属性：{} {}\n", ToolManager::BattleProToString(soul.proTypes[i]),
                        soul.proNums[i]);
  return text + energy;
}

}  // namespace

const char* ElementName(int element) {
  constexpr const char* names[] = {"金", "木", "水", "火", "土"};
  return element >= 0 && element < static_cast<int>(std::size(names)) ? names[element] : "";
}

void LingPoItemUI::SetInfo(const Shared<InventoryItem>& stack,
                           const Callback<const Shared<InventoryItem>&>& onChoose) {
  item = stack;
  chosen = onChoose;
  const Inventory& row = *item->invetory;
  equicon.Show(*item);
  if (IsSoul(row)) equicon.SetItem(ElementName(row.param2), row.quality);
  nameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  attribute.SetText(IsSoul(row) ? SoulText(row)
                                : fmt::format("描述：{}\n数量：{}", row.des, item->count));
  btn.SetText(VerbFor(row.InventoryType));
}

void LingPoPanel::OnCreate() {
  UpdateOn({PlayerChange::Bag});
}

// Lets the player choose an item for which `fits` returns true. Then calls `action` with it.
void LingPoPanel::Show(const std::string& title, Fits fits, Action action) {
  LingPoPanel& panel = Instance();
  panel.fits = std::move(fits);
  panel.action = std::move(action);
  panel.tileText.SetText(title);
  panel.pages.ToFirst();
  panel.list.ScrollToTop();
  panel.Show();
}

// Lists the gems, skill books and other items for which `fits` returns true.
void LingPoPanel::UpdateShow() {
  std::vector<Shared<InventoryItem>> listItem;
  for (const auto* bag :
       {&Player().baoshiItemList, &Player().skillItemList, &Player().daojuItemList})
    for (const auto& [index, stack] : *bag)
      if (fits && fits(*stack->invetory)) listItem.push_back(stack);
  noneText.SetActive(listItem.empty());
  list.Fill(pages.Of(listItem), [this](LingPoItemUI& cell, const auto& stack) {
    cell.SetInfo(stack, {this, &LingPoPanel::CallAction});
  });
}

void LingPoPanel::Hide() {
  action = {};
  Panel::Hide();
}

void LingPoPanel::CallAction(const Shared<InventoryItem>& it) {
  const Action chosenFor = action;  // Hide empties `action`
  const Shared<InventoryItem> item = it;
  Hide();  // Hide comes first, because the callback may open this dialog again.
  chosenFor(item);
}
