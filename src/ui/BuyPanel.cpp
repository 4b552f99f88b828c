#include "ui/BuyPanel.h"

#include <algorithm>

#include "config/item.h"
#include "config/shop.h"
#include "core/TextManager.h"
#include "net/refusal.h"
#include "protocol/marriage.h"
#include "rules/shops.h"
#include "ui/SetAllActive.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

bool IsSoldSingly(const ShopItemData& offer) {
  if (offer.type == ShopType::FirstTimesBuy || offer.saleType == ShopSaleType::Renminbi)
    return true;
  const Inventory* item =
      offer.inventoryIDs.empty() ? nullptr : Tables().inventory.Find(offer.inventoryIDs[0]);
  return item && item->count == 1;
}

}  // namespace

void BuyPanel::Show(const ShopItemData& offer, Callback<> bought) {
  Open(offer, 0, {}, std::move(bought));
}

void BuyPanel::Show(std::vector<int> ids, Callback<> bought) {
  if (ids.empty()) return;
  const ShopItemData& first = Tables().shopItemData[ids.front()];
  ids.erase(ids.begin());
  Open(first, /*discount=*/0, std::move(ids), std::move(bought));
}

void BuyPanel::Show(const ShopItemData& offer, const GameServerMessage::ShenMiShopItemInfo& listing,
                    Callback<> bought) {
  Open(offer, listing.discount, {}, std::move(bought));
}

// Shows an offer, and after its purchase those in `more`. The travelling merchant gives a discount.
void BuyPanel::Open(const ShopItemData& offer, int discount, std::vector<int> more,
                    Callback<> bought) {
  if (RefuseIfOwned(offer)) return;  // a toast has told him why
  BuyPanel& panel = Instance();
  panel.shopItemData = &offer;
  panel.num = 1;
  panel.discount = discount;
  panel.ids = std::move(more);
  panel.bought = std::move(bought);
  panel.Show();
}

// Shows the offer, and what the chosen number of pieces costs.
void BuyPanel::UpdateShow() {
  if (!shopItemData) return Hide();
  const ShopItemData& offer = *shopItemData;
  const OfferPrice price(offer, num, PercentOfPrice());
  icon.SetItem(offer.name, offer.iconQuality);
  nameText.SetText(TextManager::SetQualityColor(offer.name, offer.iconQuality));
  descText.SetText(offer.desc);
  numText.SetText("{}", num);
  const bool hasChoice = Most() > 1;
  steps.SetActive(hasChoice);
  SetAllActive({&minBtn, &jianBtn, &addBtn, &maxBtn}, hasChoice);
  // Hardly any other page shows how much literary merit (wencai) the player has, so this one does.
  const bool showsOwned = offer.saleType == ShopSaleType::WencaiZhi;
  costText.SetText("购买消耗：{}x{}{}", price.money, price.amount,
                   showsOwned ? fmt::format("（当前拥有：{}）", price.owned) : "");
}

int BuyPanel::Most() const {
  if (IsFromMerchant() || IsSoldSingly(*shopItemData)) return 1;
  const OfferLimit limit(*shopItemData);
  return limit.isLimited ? std::clamp(limit.most - limit.bought, 1, mostBoughtAtOnce)
                         : mostBoughtAtOnce;
}

void BuyPanel::OnTimesBtnClick(int times) {
  if (!shopItemData) return;
  num = std::clamp(num + times, 1, Most());
  UpdateShow();
}

std::string BuyPanel::WhyNot() const {
  if (!shopItemData) return "";
  if (!OfferLimit(*shopItemData).MayBuy()) return "剩余次数不足，无法购买";
  const OfferPrice price(*shopItemData, num, PercentOfPrice());
  return price.owned < price.needed ? price.refusal : "";
}

// Buys the chosen number of pieces. The travelling merchant's offers and those for real money have
// requests of their own.
void BuyPanel::OnSureBtnClick() {
  if (!shopItemData) return;
  const ShopItemData& offer = *shopItemData;
  // The first purchase of some offers brings a different bonus. OnBought tells him which.
  const bool isFirst = OfferLimit(offer).bought < 1;
  // When the reply arrives, the dialog may already show another offer. Then OnBought isn't called.
  const Callback<> done(this, [this, asked = &offer, isFirst] {
    if (shopItemData == asked) OnBought(isFirst);
  });
  if (IsFromMerchant())
    Model().CTosShenMiShopBuy(offer.id).Then(done);  // he sells one piece at a time
  else if (offer.saleType == ShopSaleType::Renminbi)
    Model().CTosZhuanYiJiFenBuy(offer.id, num).Then(done);
  else
    Model().CTosShopBuy(offer.id, num, /*itemIndex=*/0).Then(done);
}

void BuyPanel::OnBought(bool isFirst) {
  if (isRefusing) return;  // the dialog stays open, because he may want fewer
  if (shopItemData->type == ShopType::FirstTimesBuy) ShowBought(*shopItemData, isFirst, "兑换");
  if (IsShown() && !ids.empty()) return Show(ids, bought);
  Hide();
  bought();
}
