#include "config/item.h"
#include "core/TextManager.h"
#include "features/bonds/bonds.h"
#include "protocol/marriage.h"
#include "ui/ItemIcon.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using GameServerMessage::ItemInfo;

namespace {

class FuQiBeiBaoTanChuangPanel final : public SinglePanel<FuQiBeiBaoTanChuangPanel> {
 public:
  using Panel::Show;
  void Show(const ItemInfo& shown) {
    info = shown;
    Panel::Show();
  }
  // Shows an item in the couple's bag, and how many of it there are.
  void UpdateShow() override {
    const Inventory* item = Tables().inventory.Find(info.id);
    if (!item) return;
    icon.Show(*item);
    inventoryNameText.SetText(TextManager::SetQualityColor(item->name, item->quality));
    basedescText.SetText("描述：{}", item->des);
    numtext.SetText("持有数量：{}", info.count);
  }

 private:
  ItemIcon icon{this, "icon"};
  Label inventoryNameText{this, "inventoryName"};
  Label basedescText{this, "basedescText"};
  Label numtext{this, "numText"};

  ItemInfo info;
};

// A slot of the bag that a couple shares.
class FuQiBeiBaoItemUi final : public Component {
 public:
  void SetInfo(const ItemInfo& info) {
    const Inventory* it = Tables().inventory.Find(info.id);
    if (!it) return icon.Clear();
    icon.Show(*it, info.count);
  }

 private:
  ItemIcon icon{this, "Icon"};
};

// The shared bag of a couple, with the rewards for what the two do together.
class FuQiBeiBaoPanel final : public SinglePanel<FuQiBeiBaoPanel> {
 public:
  // Shows what is in the couple's bag, and how much money the couple has.
  void UpdateShow() override {
    constexpr size_t slots = 20;  // many more than there are kinds of items for couples
    std::vector<ItemInfo> shown;
    for (const auto& [id, info] : Player().itemInfoMap)
      if (info->count > 0) shown.push_back(*info);
    shown.resize(slots);  // adds empty slots
    list.Fill(shown, &FuQiBeiBaoItemUi::SetInfo);
    const auto& bond = Player().loverData;
    coin.SetText("情缘货币:{}", bond ? bond->money : 0);
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Couple}); }
  void OnItemClick(const ItemInfo& info) {
    const Inventory* it = Tables().inventory.Find(info.id);
    if (it && it->InventoryType == InventoryType::QingyuanSource)
      FuQiBeiBaoTanChuangPanel::Instance().Show(info);
  }

  ItemRows<FuQiBeiBaoItemUi, ItemInfo> list{this, "list", &FuQiBeiBaoPanel::OnItemClick, 5};
  Label coin{this, "coin"};
};

}  // namespace

void RegisterCoupleBag() {
  MyLauncher::Add<FuQiBeiBaoPanel>("FuQiBeiBaoPanel", "夫妻背包");
  MyLauncher::Add<FuQiBeiBaoTanChuangPanel>("InventoryInfoBg", "道具信息");
}
