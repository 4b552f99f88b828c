#include <algorithm>

#include "config/skill.h"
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

// The details window for an item that the player may not own, such as a reward.
class ChakanDaoJuInfoPanel final : public BaseUI {
 private:
  struct Lines {
    std::string tips01, tips02;
    bool hasPrice = false;
  };

  void OnShow(Any id, Any param2, Args args) override {
    InventIt = Tables().inventory.Find(Param<int>(id));
    BaseUI::OnShow(id, param2, args);
  }
  void OnUpdateShow(Any, Args) override;
  Lines Describe() const;
  static void Set(const Label& line, const std::string& text) {
    line.SetText(text);
    line.SetActive(!text.empty());
  }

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

void ChakanDaoJuInfoPanel::OnUpdateShow(Any, Args) {
  if (!InventIt) return BaseUI::Hide();
  const Inventory& row = *InventIt;
  inventoryIcon.Show(row);
  inventoryNameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  bindText.SetText("绑定");
  Set(numtext, row.InventoryType == InventoryType::Equip
                   ? TextManager::SetColor("封印中", ColorMySelf::Red)
                   : "");
  const Lines lines = Describe();
  Set(tips01, lines.tips01);
  Set(tips02, lines.tips02);
  Set(pricText, lines.hasPrice ? "售价：" + ToolManager::NumShow(SalePrice(row)) : "");
  std::string text = row.des + PillLimits(row);
  if (row.des02.size() > 1)  // The text "0" in the table means that there is none.
    text += "\n\n" + TextManager::SetColor("来源：", ColorMySelf::Battle_Green) + "\n" + row.des02;
  std::ranges::replace(text, '|', '\n');
  basedescText.SetText(text);
}

ChakanDaoJuInfoPanel::Lines ChakanDaoJuInfoPanel::Describe() const {
  const Inventory& row = *InventIt;
  Lines lines;
  if (row.noFenJie) lines.tips02 = TextManager::SetQualityColor("不可分解", 5);
  switch (row.InventoryType) {
    case InventoryType::Jewel:
      lines.tips01 = fmt::format("宝石等级：{}", row.lv);
      break;
    case InventoryType::Haorenka:
    case InventoryType::GuBaoLingChen:
      lines.tips01 = fmt::format("物品等级：{}", row.lv);
      break;
    case InventoryType::Drag:
    case InventoryType::Card:
      if (UseOf(row) == InfoType::QiFuGuoShi) lines.tips01 = RealmLine("境界要求：", row.jingJieLv);
      break;
    case InventoryType::SkillBook:
      if (const Skill* skill = Tables().skillData.Find(ValueOf(row))) {
        lines.tips01 = RealmLine("境界要求：", skill->jingjieLv);
        lines.tips02 =
            TextManager::SetColor("上限等级：", ColorMySelf::Red) + std::to_string(skill->maxLevel);
      }
      break;
    case InventoryType::Equip:
      lines.tips01 = WearLine(row);
      if (const std::string limits = LimitsLine(row); !limits.empty()) lines.tips02 = limits;
      lines.hasPrice = true;
      break;
    default:
      lines.hasPrice = true;
  }
  return lines;
}

}  // namespace

void RegisterItemToRead() {
  MyLauncher::Add<ChakanDaoJuInfoPanel>("ChakanDaoJuInfoPanel");
}
