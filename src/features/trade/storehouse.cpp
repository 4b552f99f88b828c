#include "rules/storehouse.h"

#include <algorithm>

#include "config/item.h"
#include "core/MessageManger.h"
#include "features/trade/BackageInventoryItemUI.h"
#include "features/trade/trade.h"
#include "player/InventoryItem.h"
#include "protocol/operations.h"
#include "rules/enhancing.h"
#include "ui/ItemRows.h"
#include "ui/Pager.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using Items = std::vector<Shared<InventoryItem>>;

// A tab of the storehouse, and the bag for the same type of items.
struct Shelf {
  PlayerBags::Bag PlayerBags::*storehouse;
  PlayerBags::Bag PlayerBags::*bag;
  CmdPackageType type;
};
constexpr Shelf shelves[] = {
    {&PlayerBags::equipchuwuguiList, &PlayerBags::inventoryItemlist, VQPACKAGETYPE_EQUIP},
    {&PlayerBags::daojuchuwuguiList, &PlayerBags::daojuItemList, VQPACKAGETYPE_ITEM},
    {&PlayerBags::baoshichuwuguiList, &PlayerBags::baoshiItemList, VQPACKAGETYPE_BAOSHI},
    {&PlayerBags::magicWeaponchuwuguiList, &PlayerBags::magicWeaponItemList,
     VQPACKAGETYPE_MAGICWEAPON},
    {&PlayerBags::skillchuwuguiList, &PlayerBags::skillItemList, VQPACKAGETYPE_SKILLBOOK}};

// Returns the text below an item's icon, which isn't always the item's name.
std::string NameOf(const InventoryItem& it) {
  const Inventory& row = *it.invetory;
  const bool isGear = row.InventoryType == InventoryType::Equip;
  if (row.infoTypes.size() != 1) return isGear ? "" : row.name;
  if (row.infoTypes[0] == InfoType::LianQi && row.id > 19000 && row.id < 20000) return row.tips01;
  return row.name + (isGear && it.strengthMax >= fullEnhancementCap ? "★" : "");
}

// The panel of the storehouse. A tap moves an item between the storehouse and the bag.
class ChuWuGuiPanel final : public SinglePanel<ChuWuGuiPanel> {
 public:
  // If the panel is already open, the player's tab and pages don't change.
  void Show() override {
    if (!IsShown()) {
      tabs.Choose(0);
      stored.ToFirst();
      carried.ToFirst();
    }
    SinglePanel::Show();
  }
  void UpdateShow() override;

 private:
  static constexpr size_t perPage = 18;

  void OnCreate() override {
    stored.SayAtEnds("", "");
    carried.SayAtEnds("当前到最小页", "已达到最大页");
    UpdateOn({PlayerChange::Storehouse, PlayerChange::Bag, PropCouple::CangKuMaxGrid});
  }
  const Shelf& Chosen() const { return shelves[tabs.Chosen()]; }
  const PlayerBags::Bag& StoredItems() const { return Player().*Chosen().storehouse; }
  const PlayerBags::Bag& CarriedItems() const { return Player().*Chosen().bag; }
  void OnBtnClick() {
    stored.ToFirst();
    carried.ToFirst();
    UpdateShow();
  }
  void Put(const Shared<InventoryItem>& it) { Move(it, CangKuOpType::Put); }
  void TakeOut(const Shared<InventoryItem>& it) { Move(it, CangKuOpType::Out); }
  void Move(const Shared<InventoryItem>& it, CangKuOpType operation) const;
  static void RequestItems();
  static void OnAugMentBtnClick() {
    SureDialoguePanel::Show("扩充储物柜",
                            fmt::format("是否愿意花费{}灵石，扩充储物柜", StorehouseRoom::price),
                            "kuochongcangku");
  }
  static std::string NoMoreRoom() {
    if (Player().CangKuMaxGrid >= StorehouseRoom::most) return "储物柜上限";
    return Player().diamond < StorehouseRoom::price ? "灵石不足" : "";
  }

  Choice tabs{this,
              {{"Content/btn01", "装备"},
               {"Content/btn02", "道具"},
               {"Content/btn03", "宝石"},
               {"Content/btn04", "法宝"},
               {"Content/btn05", "材料"}},
              &ChuWuGuiPanel::OnBtnClick};
  Label grid_Number{this, "GameObject01/gridNumber"};
  Button Btn_Augment{this, "GameObject01/augmentBtn", &ChuWuGuiPanel::OnAugMentBtnClick, "扩充",
                     NoMoreRoom};
  ItemRows<BackageInventoryItemUI, Shared<InventoryItem>> listUi{this, "storehouse",
                                                                 &ChuWuGuiPanel::TakeOut, 6};
  Pager stored{this,
               perPage,
               "GameObject01/keys/upBtn01",
               "GameObject01/keys/page01",
               "GameObject01/keys/nextBtn01",
               &ChuWuGuiPanel::UpdateShow};
  Label bagText{this, "GameObject02/bagText"};
  ItemRows<BackageInventoryItemUI, Shared<InventoryItem>> listBackage{this, "bag",
                                                                      &ChuWuGuiPanel::Put, 6};
  Pager carried{this,
                perPage,
                "GameObject02/keys/upBtn02",
                "GameObject02/keys/page02",
                "GameObject02/keys/nextBtn02",
                &ChuWuGuiPanel::UpdateShow};
};

// Returns the sorted items, followed by a nullptr for each empty slot.
Items SlotsOf(const PlayerBags::Bag& bag, int slots) {
  Items items;
  for (const auto& [index, it] : bag) items.push_back(it);
  std::ranges::stable_sort(items,
                           [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
  if (slots > std::ssize(items)) items.resize(size_t(slots));
  return items;
}

// Shows one page of the storehouse, and one of the bag for the same type of items.
void ChuWuGuiPanel::UpdateShow() {
  const PlayerInfoForSocket& player = Player();
  const auto fill = [](auto& cells, Pager& pages, const Items& items) {
    const auto shown = pages.Of(items);
    cells.Fill({shown.begin(), shown.end()}, &BackageInventoryItemUI::SetInventoryItem);
  };
  fill(listUi, stored, SlotsOf(StoredItems(), player.CangKuMaxGrid));
  fill(listBackage, carried, SlotsOf(CarriedItems(), player.inventoryNumMax));
  grid_Number.SetText("储物柜 {}/{}", StoredItems().size(), player.CangKuMaxGrid);
  bagText.SetText("背包 {}/{}", CarriedItems().size(), player.inventoryNumMax);
  if (IsShown() && !player.isChuWuUpdate) RequestItems();  // a reconnect clears them
}

// Requests the items in the storehouse: those of all types, although the request names one type. If
// the panel asks again before the first reply, the later replies are ignored.
void ChuWuGuiPanel::RequestItems() {
  Model().CTosCangKuOp(int(CangKuOpType::RequesAllPackage), /*index=*/0, VQPACKAGETYPE_BAOSHI);
}

// Puts an item into the storehouse, or takes it out, if there is room for it.
void ChuWuGuiPanel::Move(const Shared<InventoryItem>& it, CangKuOpType operation) const {
  if (!it) return;
  // Couples' items and ancient treasures have collections of their own. A tap on one does nothing.
  const InventoryType kind = it->invetory->InventoryType;
  if (kind == InventoryType::QingyuanSource || kind == InventoryType::GuBao) return;
  const PlayerInfoForSocket& player = Player();
  if (operation == CangKuOpType::Put) {
    if (IsStudied(*it->invetory)) return MessageManger::Show("正在参悟，无法存入");
    if (std::ssize(StoredItems()) >= player.CangKuMaxGrid) return MessageManger::Show("仓库已满");
  } else if (std::ssize(CarriedItems()) >= player.inventoryNumMax) {
    return MessageManger::Show("背包已满");
  }
  Model().CTosCangKuOp(int(operation), it->index, Chosen().type).ShowMask();
}

}  // namespace

void BackageInventoryItemUI::SetInventoryItem(const Shared<InventoryItem>& it) {
  nameText.SetText(it ? NameOf(*it) : "");
  if (it)
    image.Show(*it);
  else
    image.Clear();
}

void RegisterStorehouse() {
  MyLauncher::Add<ChuWuGuiPanel>("ChuWuGuiPanel", "储物柜");
  SureDialoguePanel::AddAction("kuochongcangku", [] {
    Model().CTosCangKuOp(int(CangKuOpType::Extend), 0, VQPACKAGETYPE_BAOSHI);
  });
}
