#include "features/trade/DuihuanItemUI.h"

#include <algorithm>

#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "player/itemtexts.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

bool HasAllFor(const ShopItemData& offer) {
  for (size_t i = 0; i < offer.duihuanIdArray.size(); ++i)
    if (const int id = offer.duihuanIdArray[i];
        id > 0 && Player().ComputeInventoryNum(id) < offer.duihuaNumArray.at(i))
      return false;
  return true;
}

}  // namespace

void DuihuanDaojuUI::Set(int shown) {
  id = shown;
  titleIcon.Show(Tables().inventory[id]);
}

void DuihuanDaojuUI::SetInfo(int shown, int duihuannum) {
  constexpr int missing = 6, enough = 3;
  Set(shown);
  const int owned = Player().ComputeInventoryNum(id);
  nameText.SetText(TextManager::SetQualityColor(fmt::format("{}/{}", owned, duihuannum),
                                                owned < duihuannum ? missing : enough));
}

void DuihuanDaojuUI::SetInfo(int shown, const std::string& name) {
  Set(shown);
  nameText.SetText(TextManager::SetQualityColor(name, Tables().inventory[id].quality));
}

void DuihuanDaojuUI::SetInfo(const std::string& name, int quality) {
  id = 0;
  titleIcon.SetItem(name, quality);
  nameText.SetText(TextManager::SetQualityColor(name, quality));
}

void DuihuanDaojuUI::OnChakanBtnClick() const {
  if (id > 0) ToolManager::ShowInventoryCfg(id);
}

void DuihuanItemUI::SetInfo(const ShopItemData* offer) {
  shopItemData = offer;
  UpdateShow();
}

void DuihuanItemUI::SetInfoFor(bool isInTime, const ShopItemData* offer) {
  isOpen = isInTime;
  SetInfo(offer);
}

void DuihuanItemUI::UpdateShow() {
  const ShopItemData& offer = *shopItemData;
  descText.SetText(OfferLimit(offer).Line("可兑换"));
  const Nested<DuihuanDaojuUI>* costs[] = {&daoju01, &daoju02, &daoju03, &daoju04, &daoju06};
  for (size_t i = 0; i < std::size(costs); ++i) {
    const bool isThere = i < offer.duihuanIdArray.size() && offer.duihuanIdArray[i] > 0;
    costs[i]->SetActive(isThere);
    if (isThere) (*costs[i])->SetInfo(offer.duihuanIdArray[i], offer.duihuaNumArray.at(i));
  }
  if (offer.saleType == ShopSaleType::RandomProPool)
    daoju05->SetInfo(offer.desc, offer.iconQuality);
  else
    daoju05->SetInfo(offer.inventoryIDs.at(0), offer.desc);
}

std::string DuihuanItemUI::WhyNot() const {
  if (!shopItemData) return "";
  if (!isOpen) return "活动尚未开启";
  if (!OfferLimit(*shopItemData).MayBuy()) return "次数不够，无法购买";
  return HasAllFor(*shopItemData) ? "" : "材料不够，无法兑换";
}

void DuihuanItemUI::OnGetBtnClick() {
  const ShopItemData& offer = *shopItemData;
  const PlayerInfoForSocket& player = Player();
  if (offer.saleType == ShopSaleType::RandomProPool) {
    if (std::ssize(player.skillItemList) + 1 >= player.inventoryNumMax)
      return MessageManger::Show("材料背包空间不足！");
  } else if (player.CheckKnapsackFull(offer.inventoryIDs)) {
    return;
  }
  if (IsHadAlready(offer)) return;
  Model().CTosShopBuy(offer.id, 1, 0).Then({this, &DuihuanItemUI::UpdateShow});
}
