// Details windows for items of other players, without buttons to use the items.

#include "config/csvmanager.h"
#include "config/item.h"
#include "core/TextManager.h"
#include "features/equipment/sheettexts.h"
#include "features/social/social.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/sales.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

namespace {

// The base class of the windows that show details of an item.
class ChakanSheet : public BaseUI {
 public:
  // Final, so that a subclass varies the window only through its constructor and the two Describe
  // functions. A redraw uses what the last OnShow stored.
  void UpdateShow() final { Draw(); }

 protected:
  // The subclasses fill this with brace lists, so the order of the fields matters.
  struct Texts {
    std::string name;
    std::vector<std::string> facts;
    std::string properties;
  };
  // Draw calls this only when kind is set, and for an item kind is its invetory. So an override
  // may dereference piece.invetory without a check.
  virtual Texts Describe(const InventoryItem& piece) const = 0;
  // Used when only the id of a kind was passed, so values that differ between pieces aren't
  // available here.
  virtual Texts DescribeKind(const Inventory& kind) const = 0;

  // Each subclass sets this in its constructor. Draw shows it in place of the owner's line.
  std::string noOwnerText;          // a title for items that nobody owns yet
  Shared<CharacterData> character;  // who wears the item, or nullptr
  // Stored as received. It goes through PlainText wherever it is shown.
  std::string owner;

 private:
  void OnShow(Any param1, Any param2, Args) override;
  void Draw();

  ItemIcon icon{this, "equipIcon"};
  Label equipNameText{this, "equipNameText"};
  Label equipZhurenText{this, "equipZhurenText"};
  Rows<Text> facts{this, "facts"};
  Group info{this, "info"};
  Label basedescText{this, "info/basedescText"};
  Label proText{this, "info/proText"};

  // Is nullptr if the window was opened with an id. Then Draw uses only kind.
  Shared<InventoryItem> it;
  const Inventory* kind = nullptr;
};

// `param1` is an item or the id of a kind of items, `param2` its wearer or the name of its owner.
void ChakanSheet::OnShow(Any param1, Any param2, Args) {
  // The pointer form of any_cast returns nullptr for another type instead of throwing. The type
  // must match exactly, or the parameter is read as an id.
  if (const auto* piece = std::any_cast<Shared<InventoryItem>>(&param1)) {
    it = *piece;
    kind = it ? it->invetory : nullptr;
  } else {
    it = nullptr;
    kind = Tables().inventory.Find(Param<int>(param1));
  }
  if (const auto* wearer = std::any_cast<Shared<CharacterData>>(&param2)) {
    character = *wearer;
    owner = character ? character->name : "";
  } else {
    character = nullptr;
    owner = Param<std::string>(param2);
  }
  // This is done here and not in Draw, so that a redraw through UpdateShow doesn't move the text
  // while the player reads it.
  info.ScrollToTop();
  Draw();
}

// Describes the item. Without one, only what all items of its kind have in common.
void ChakanSheet::Draw() {
  // An unknown id or an empty item pointer leaves kind null, and then no text or icon is touched.
  if (!kind) return;
  Texts texts;
  if (it) {
    texts = Describe(*it);
    icon.Show(*it);
    // An empty owner gives an empty line, not a lone 的装备. The owner 小明 gives 小明的装备.
    equipZhurenText.SetText(owner.empty() ? "" : PlainText(owner) + "的装备");
  } else {
    texts = DescribeKind(*kind);
    icon.Show(*kind);
    equipZhurenText.SetText(noOwnerText);
  }
  equipNameText.SetText(texts.name);
  facts.Fill(texts.facts, &Text::Set);
  basedescText.SetText("描述：{}", kind->des);
  proText.SetText(texts.properties);
}

class ChakanEquipInfoPanel final : public SinglePanel<ChakanEquipInfoPanel, ChakanSheet> {
 public:
  ChakanEquipInfoPanel() { noOwnerText = "装备信息"; }

 private:
  // Level 30, the name 木剑 and enhanced 5 give "Lv30 木剑+5", and with enhanced 0 the suffix is left
  // out. The colour encloses the whole text, suffix included.
  static std::string Name(const Inventory& kind, int enhanced) {
    const std::string name = fmt::format("Lv{} {}", kind.lv, kind.name);
    return TextManager::SetQualityColor(enhanced > 0 ? fmt::format("{}+{}", name, enhanced) : name,
                                        kind.quality);
  }
  // The last three values come as text, because DescribeKind has no piece to compute them from and
  // passes 未知. The price depends on the kind alone, so enhancing a piece doesn't change it here.
  static std::vector<std::string> Facts(const Inventory& kind, const std::string& score,
                                        const std::string& strength, const std::string& holes) {
    return {fmt::format("装备等级：{}", kind.lv),
            "部位：" + kind.equipTypeName,
            "初始评分：" + score,
            "强化上限：" + strength,
            "宝石孔：" + holes,
            fmt::format("售价：{}", SalePrice(kind))};
  }

  Texts Describe(const InventoryItem& piece) const override {
    const Inventory& kind = *piece.invetory;
    return {Name(kind, piece.strengthLevel),
            Facts(kind, std::to_string(piece.ComputePower()), GetStrongMaxText(piece),
                  GetHolesText(piece)),
            ToolManager::GetEquipProDescText(piece, character.get(), PlainText(owner))};
  }
  Texts DescribeKind(const Inventory& kind) const override {
    return {Name(kind, 0), Facts(kind, "未知", "未知", "未知"),
            ToolManager::GetEquipProDescTextForCfg(kind.id)};
  }
};

class ChakanFabaoInfoPanel final : public SinglePanel<ChakanFabaoInfoPanel, ChakanSheet> {
 public:
  ChakanFabaoInfoPanel() { noOwnerText = "法宝信息"; }

 private:
  Texts Describe(const InventoryItem& piece) const override {
    // TreasureFacts must accept nullptr as its second argument, since DescribeKind passes that.
    return {TreasureName(piece), TreasureFacts(*piece.invetory, piece.magicWeaponItem.get()),
            ToolManager::GetFabaoProDescText(piece, character.get())};
  }
  Texts DescribeKind(const Inventory& kind) const override {
    return {kind.name, TreasureFacts(kind, nullptr),
            ToolManager::GetFabaoProDescTextForCfg(kind.id)};
  }
};

// The facts of a part come from its kind alone, so both functions list the same ones. Only the
// name and the properties depend on the piece.
class ChakanFabaoPartInfoPanel final : public SinglePanel<ChakanFabaoPartInfoPanel, ChakanSheet> {
 public:
  ChakanFabaoPartInfoPanel() { noOwnerText = "法宝配件信息"; }

 private:
  Texts Describe(const InventoryItem& piece) const override {
    return {PartName(piece), PartFacts(*piece.invetory),
            ToolManager::GetMagicWeaponProDescText(piece, character.get())};
  }
  Texts DescribeKind(const Inventory& kind) const override {
    return {kind.name, PartFacts(kind), ToolManager::GetMagicWeaponProDescTextForCfg(kind.id)};
  }
};

}  // namespace

void RegisterSheets() {
  // ChakanSheet looks up the same child names for all three windows, so one layout serves them
  // all.
  constexpr const char* look = "ChakanEquipInfoPanel";
  MyLauncher::Add<ChakanEquipInfoPanel>(look);
  // STocViewOtherEquipInfo opens the windows by these names, so a name must be changed in both
  // places.
  MyLauncher::Add<ChakanFabaoInfoPanel>("ChakanFabaoInfoPanel").LooksLike(look);
  MyLauncher::Add<ChakanFabaoPartInfoPanel>("ChakanFabaoPartInfoPanel").LooksLike(look);
}
