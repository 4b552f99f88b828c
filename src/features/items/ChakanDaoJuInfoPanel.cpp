#include <algorithm>

#include "config/csvmanager.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/items/itemlines.h"
#include "features/items/items.h"
#include "player/sales.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/MyLauncher.h"
#include "ui/uses.h"

namespace {

// Returns whether the window shows what the item sells for.
bool HasPrice(const Inventory& item) {
  using enum InventoryType;
  constexpr InventoryType without[] = {Jewel, Haorenka, GuBaoLingChen, Drag, Card, SkillBook};
  return !std::ranges::count(without, item.InventoryType);
}

// The details window for an item that the player may not own, such as a reward.
class ChakanDaoJuInfoPanel final : public BaseUI {
 private:
  void OnShow(Any id, Any param2, Args args) override {
    InventIt = Tables().inventory.Find(Param<int>(id));
    BaseUI::OnShow(id, param2, args);
  }
  void OnUpdateShow(Any, Args) override;

  ItemIcon inventoryIcon{this, "head/icon"};
  Label inventoryNameText{this, "head/nameText"};
  Label bindText{this, "head/line/bindText"};
  Label numtext{this, "head/line/numText"};
  Label tips01{this, "head/line/tips01"};
  Label tips02{this, "head/line/tips02"};
  Label pricText{this, "head/line/priceText"};
  Label basedescText{this, "basedescText"};
  Button backBtn{this, "backBtn", [this] { BaseUI::Hide(); }};

  const Inventory* InventIt = nullptr;
};

// Shows the item as bound and equipment as sealed, because the player gets rewards that way.
void ChakanDaoJuInfoPanel::OnUpdateShow(Any, Args) {
  if (!InventIt) return BaseUI::Hide();
  const Inventory& row = *InventIt;
  inventoryIcon.Show(row);
  inventoryNameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  bindText.SetText("绑定");
  const bool isEquipment = row.InventoryType == InventoryType::Equip;
  SetLine(numtext, isEquipment ? TextManager::SetColor("封印中", ColorMySelf::Red) : "");
  SetLine(tips01, RequirementLine(row));
  SetLine(tips02, LimitsLine(row));
  SetLine(pricText, HasPrice(row) ? "售价：" + ToolManager::NumShow(SalePrice(row)) : "");
  std::string text = row.des + PillLimits(row);
  if (row.des02.size() > 1) text += SourceLines(row);  // "0" in the table means that it has none
  std::ranges::replace(text, '|', '\n');
  basedescText.SetText(text);
}

}  // namespace

void RegisterItemToRead() {
  MyLauncher::Add<ChakanDaoJuInfoPanel>("ChakanDaoJuInfoPanel");
}
