#include "features/trade/DuihuanItemUI.h"

#include <algorithm>

#include "config/counted.h"
#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "player/itemtexts.h"
#include "rules/quality.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

// Returns whether the player has all items that the exchange costs.
bool HasAllFor(const ShopItemData& offer) {
  return std::ranges::all_of(
      Counted(offer.duihuanIdArray, offer.duihuaNumArray),
      [](const auto& cost) { return Player().ComputeInventoryNum(cost.first) >= cost.second; });
}

// Returns whether the player's bags have room for the offer. If not, a toast says so.
bool HasRoomForPrize(const ShopItemData& offer) {
  if (offer.saleType != ShopSaleType::RandomProPool)
    return !Player().CheckKnapsackFull(offer.inventoryIDs);
  // A random prize goes into the bag for materials.
  constexpr int leastFreePlaces = 2;  // it only takes one; why the game demands two isn't known
  const int64_t freePlaces = Player().inventoryNumMax - std::ssize(Player().skillItemList);
  if (freePlaces >= leastFreePlaces) return true;
  MessageManger::Show("材料背包空间不足！");
  return false;
}

}  // namespace

void DuihuanDaojuUI::Set(int shown) {
  id = shown;
  titleIcon.Show(Tables().inventory[id]);
}

void DuihuanDaojuUI::SetInfo(int shown, int duihuannum) {
  Set(shown);
  const int owned = Player().ComputeInventoryNum(id);
  const int color = owned < duihuannum ? Quality::Red : Quality::Green;
  nameText.SetText(TextManager::SetQualityColor(fmt::format("{}/{}", owned, duihuannum), color));
}

void DuihuanDaojuUI::SetInfo(int shown, const std::string& name) {
  Set(shown);
  const Inventory& row = Tables().inventory[id];
  ShowOnShelf(row.name, row.quality);
  nameText.SetText(TextManager::SetQualityColor(name, row.quality));
}

// What the player gets stands on a shelf, as in a shop. What he gives are only small icons.
void DuihuanDaojuUI::ShowOnShelf(const std::string& name, int quality) {
  titleIcon.SetPicture(fmt::format("goods {} {}", quality, name));
}

// Shows a prize that is drawn at random. It has no id, so the player can't open its description.
void DuihuanDaojuUI::SetInfo(const std::string& name, int quality) {
  id = 0;
  ShowOnShelf(name, quality);
  nameText.SetText(TextManager::SetQualityColor(name, quality));
}

void DuihuanDaojuUI::OnChakanBtnClick() const {
  if (id > 0) ToolManager::ShowInventoryCfg(id);
}

// Shows up to five items that the exchange costs, and in daoju05 what the player gets.
void DuihuanItemUI::UpdateShow() {
  const ShopItemData& offer = *shopItemData;
  descText.SetText(OfferLimit(offer).Line("可兑换"));
  const Nested<DuihuanDaojuUI>* costs[] = {&daoju01, &daoju02, &daoju03, &daoju04, &daoju06};
  for (size_t i = 0; i < std::size(costs); ++i) {
    const bool isNeeded = i < offer.duihuanIdArray.size() && offer.duihuanIdArray[i] > 0;
    costs[i]->SetActive(isNeeded);
    if (isNeeded) (*costs[i])->SetInfo(offer.duihuanIdArray[i], offer.duihuaNumArray.at(i));
  }
  if (offer.saleType == ShopSaleType::RandomProPool)
    daoju05->SetInfo(offer.desc, offer.iconQuality);
  else
    daoju05->SetInfo(offer.inventoryIDs.at(0), offer.desc);
}

std::string DuihuanItemUI::WhyNoExchange() const {
  if (!shopItemData) return "";
  if (!isOpen) return "活动尚未开启";
  if (!OfferLimit(*shopItemData).MayBuy()) return "次数不够，无法购买";
  return HasAllFor(*shopItemData) ? "" : "材料不够，无法兑换";
}

void DuihuanItemUI::OnGetBtnClick() {
  const ShopItemData& offer = *shopItemData;
  if (!HasRoomForPrize(offer) || RefuseIfOwned(offer)) return;
  Model()
      .CTosShopBuy(offer.id, /*count=*/1, /*itemIndex=*/0)
      .Then({this, &DuihuanItemUI::UpdateShow});
}
