#include <algorithm>

#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/typed.h"
#include "features/equipment/UnEquipedInfoInChangeList.h"
#include "features/trade/AuctionPanel.h"
#include "features/trade/trade.h"
#include "player/InventoryItem.h"
#include "protocol/castle.h"
#include "rules/auction.h"
#include "ui/ItemIcon.h"
#include "ui/ItemRows.h"
#include "ui/Pager.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel where the player offers an item at the auction house and sets its price.
class PutawayPanel final : public SinglePanel<PutawayPanel> {
 public:
  void Show() override;
  void Hide() override {
    it = nullptr;
    SinglePanel::Hide();
  }
  void UpdateShow(const Shared<InventoryItem>& chosen);

 private:
  void OnCreate() override;
  void ShowCost() {
    const std::optional<int> price = ReadWhole(input.GetText());
    if (!price) return cost.SetText("");
    cost.SetText("登记费用：灵石x{}", AuctionHouse::FeeFor(*price, dropdown.Chosen() + 1));
  }
  void OnSubMiBtnClick();
  static Choice::Option Term(int number) {
    return {fmt::format("Dropdown/term{:02}", number),
            fmt::format("{}小时", AuctionHouse::hoursOf[number - 1])};
  }

  ItemIcon equipIcon{this, "EquipIcon", [] { MyLauncher::Show("AuctionSelectTypePanel"); }};
  Label nameText{this, "nameText"};
  Label count{this, "count"};
  Input input{this, "priceInput", "单价"};
  Input countInput{this, "countInput", "数量"};
  Choice dropdown{this, {Term(1), Term(2), Term(3)}, &PutawayPanel::ShowCost};
  Label cost{this, "cost"};
  Button submitBtn{this, "submitBtn", &PutawayPanel::OnSubMiBtnClick, "上架"};

  Shared<InventoryItem> it;
};

// The price and the number of pieces can only contain digits.
void PutawayPanel::OnCreate() {
  constexpr size_t digits = 9;
  for (const Input* field : {&input, &countInput}) {
    field->SetMask(TextField::Mask::Digits);
    field->SetLimit(digits);
  }
  input.OnChange({this, &PutawayPanel::ShowCost});
}

// On this panel, the player offers an item for sale. It opens without one.
void PutawayPanel::Show() {
  UpdateShow(nullptr);
  input.SetText("");
  countInput.SetText("1");
  dropdown.Choose(0);
  ShowCost();
  SinglePanel::Show();
}

// Shows the item that the player wants to sell, or asks him to choose one.
void PutawayPanel::UpdateShow(const Shared<InventoryItem>& chosen) {
  it = chosen;
  if (!it) {
    equipIcon.Clear("箱");
    nameText.SetText("点击选择物品");
    return count.SetText("");
  }
  const Inventory& row = *it->invetory;
  equipIcon.Show(row);
  nameText.SetText(row.name);
  count.SetText("拥有数量：{}", it->count);
}

// Offers the chosen item for sale, if the typed price and number are valid.
void PutawayPanel::OnSubMiBtnClick() {
  constexpr int tooCheap = 10;
  if (!it) return MessageManger::Show("请选择上架商品");
  const int price = ReadWhole(input.GetText()).value_or(0);
  const int pieces = ReadWhole(countInput.GetText()).value_or(0);
  if (price <= tooCheap) return MessageManger::Show(fmt::format("商品价格必须大于{}", tooCheap));
  if (pieces < 1) return MessageManger::Show("请填写上架数量");
  if (it->count < pieces) return MessageManger::Show("物品数量不足");
  const int64_t total = int64_t{price} * pieces;
  if (total > std::numeric_limits<int>::max()) return MessageManger::Show("商品总价过高");
  // The last argument says how long the offer stays. These terms are counted from 1.
  Model()
      .CTosDengJiShouItem(it->invetory->id, it->index, pieces, int(total), dropdown.Chosen() + 1)
      .ShowWait();
}

// --- The panels where the player chooses the item ---

// A row with a stack of items that the player can sell at the auction house.
class AuctionUnInventoryItemUi final : public Component {
 public:
  void SetInfo(const Shared<InventoryItem>& it) {
    const Inventory& row = *it->invetory;
    equIcon.Show(row);
    equipNameText.SetText("Lv{} {}", row.lv, row.name);
    powerEquipText.SetText("数量：{}", it->count);
    powerOtherText.SetText("描述：" + row.des);
  }

 private:
  ItemIcon equIcon{this, "EquipIcon"};
  Label equipNameText{this, "nameText"};
  Label powerEquipText{this, "powerEquipText"};
  Label powerOtherText{this, "powerOtherText"};
};

// The panel where the player chooses the item that he wants to sell.
class AuctionselectPanel final : public SinglePanel<AuctionselectPanel> {
 public:
  using SinglePanel::Show;
  void Show(SubType category);
  void UpdateShow() override;

 private:
  using Items = std::vector<Shared<InventoryItem>>;

  void OnCreate() override { pages.SayAtEnds("", ""); }
  void ScrollToTop() const {
    listinventory.ScrollToTop();
    listItemUi.ScrollToTop();
  }
  void OnTurn() {
    ScrollToTop();
    UpdateShow();
  }
  void OnChoose(const Shared<InventoryItem>& it) {
    if (IsStudied(*it->invetory)) return MessageManger::Show("正在参悟，无法上架");
    if (it->isSuoding) return MessageManger::Show("装备已锁定");
    Hide();
    PutawayPanel::Instance().UpdateShow(it);
  }
  void OnPieceClick(const InventoryItem& piece) {
    const auto it = Player().inventoryItemlist.find(piece.index);
    if (it != Player().inventoryItemlist.end()) OnChoose(it->second);
  }

  Label noneText{this, "noneText"};
  Rows<UnEquipedInfoInChangeList> listinventory{this, "pieces"};
  ItemRows<AuctionUnInventoryItemUi, Shared<InventoryItem>> listItemUi{
      this, "goods", &AuctionselectPanel::OnChoose};
  Pager pages{
      this, 10, "keys/lastBtn", "keys/pageText", "keys/nextBtn", &AuctionselectPanel::OnTurn};

  SubType type = SubType::None;
  Items listUnItemUI;
};

// Lists the player's items of this category that he can sell at the auction house.
void AuctionselectPanel::Show(SubType category) {
  type = category;
  listUnItemUI.clear();
  const auto isForSale = [category](const InventoryItem& it) {
    const Inventory& row = *it.invetory;
    return !it.IsBound() && row.bTrade && row.tradeSubType == int(category);
  };
  // Treasures can't be sold at the auction house, so their bags are left out.
  for (const PlayerBags::Bag* bag : std::initializer_list<const PlayerBags::Bag*>{
           &Player().inventoryItemlist, &Player().daojuItemList, &Player().baoshiItemList,
           &Player().skillItemList})
    for (const auto& [index, it] : *bag)
      if (isForSale(*it)) listUnItemUI.push_back(it);
  pages.ToFirst();
  ScrollToTop();
  Show();
}

// Shows one page of the items that the player can sell.
void AuctionselectPanel::UpdateShow() {
  const auto page = pages.Of(listUnItemUI);
  const Items shown(page.begin(), page.end());
  const bool isGear = type == SubType::Equip;  // gear has rows of its own
  listinventory.SetActive(isGear);
  listItemUi.SetActive(!isGear);
  noneText.SetActive(shown.empty());
  if (isGear)
    listinventory.Fill(shown, [this](UnEquipedInfoInChangeList& row, const auto& it) {
      row.Show(it, {this, &AuctionselectPanel::OnPieceClick});
    });
  else
    listItemUi.Fill(shown, &AuctionUnInventoryItemUi::SetInfo);
}

class AuctionSelectItemUI final : public Component {
 public:
  void SetInfo(const AuctionData* category) {
    ware.SetPicture("ware " + category->descs.at(0));
    nameText.SetText(category->name);
  }

 private:
  Image ware{this, "ware"};
  Label nameText{this, "Text"};
};

// The panel where the player chooses the category of the item that he wants to sell.
class AuctionSelectTypePanel final : public SinglePanel<AuctionSelectTypePanel> {
 public:
  void UpdateShow() override { items.Fill(ShownCategories(), &AuctionSelectItemUI::SetInfo); }

 private:
  void OnTogBtnClick(const AuctionData* category) {
    Hide();
    AuctionselectPanel::Instance().Show(category->subType);
  }

  ItemRows<AuctionSelectItemUI, const AuctionData*> items{
      this, "list", &AuctionSelectTypePanel::OnTogBtnClick, 3};
};

}  // namespace

void LogicModel::STocDengJiShouItem(const TocDengJiShouItem& reply) {
  if (!reply.bSuccess) return MessageManger::Show("上架物品操作失败");
  MessageManger::Show("上架成功");
  if (PutawayPanel::_instance) PutawayPanel::_instance->Hide();
  CTosUpdateMyJiShouItems();
}

void RegisterPutaway() {
  MyLauncher::Add<PutawayPanel>("PutawayPanel", "登记物品");
  MyLauncher::Add<AuctionselectPanel>("AuctionselectPanel", "选择物品");
  MyLauncher::Add<AuctionSelectTypePanel>("AuctionSelectTypePanel", "选择分类");
}
