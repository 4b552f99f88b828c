#include "ui/ShopItemUI.h"

#include "config/shop.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "ui/BuyPanel.h"
#include "ui/offers.h"

namespace {

// Returns the price with its currency, or an empty text if cells of this kind don't show it.
std::string PriceOf(const ShopItemData& offer, ShopCell cell) {
  const std::string money = MoneyIn(cell, offer);
  if (money.empty()) return "";
  // Prices in spirit stones and in real money are shown in full, others shortened, as in 12万.
  const bool isExact =
      offer.saleType == ShopSaleType::Diamond || offer.saleType == ShopSaleType::Renminbi;
  return (isExact ? std::to_string(offer.price) : ToolManager::NumShow(offer.price)) + money;
}

}  // namespace

void ShopItemUI::SetInfo(const ShopItemData* offer) {
  shopItemData = offer;
  UpdateShow();
}

// Shows the offer. Some offers bring more the first time, so desc02 describes later purchases.
void ShopItemUI::UpdateShow() {
  const ShopItemData& offer = *shopItemData;
  const bool isBoughtAgain = offer.type == ShopType::FirstTimesBuy && OfferLimit(offer).bought >= 1;
  icon.SetPicture(fmt::format("goods {} {}", offer.iconQuality, offer.name));
  nameText.SetText(TextManager::SetQualityColor(offer.name, offer.iconQuality));
  descText.SetText(isBoughtAgain ? offer.desc02 : offer.desc);
  costText.SetText(PriceText());
  xiangouText.SetText(LimitText());
}

std::string ShopItemUI::PriceText() const {
  const std::string price = PriceOf(*shopItemData, ShopCell::Plain);
  const bool isPlain = price.empty() || shopItemData->saleType == ShopSaleType::Renminbi;
  return isPlain ? price : "仅售：" + price;
}

std::string ShopItemUI::LimitText() const {
  const OfferLimit limit(*shopItemData);
  if (limit.isLimited) return limit.Line("剩余购买次数");
  if (shopItemData->type == ShopType::FirstTimesBuy)
    return limit.bought >= 1 ? "赠送10%" : "首次双倍";
  return shopItemData->saleType == ShopSaleType::Renminbi ? "无" : "";
}

std::string ShopItemUI::RefusalText() const {
  return WhySoldOut(*shopItemData);
}

std::string ShopItemUI::WhyNot() const {
  return !shopItemData || OfferLimit(*shopItemData).MayBuy() ? "" : RefusalText();
}

void ShopItemUI::OnBtnClick() {
  if (shopItemData) BuyPanel::Show(*shopItemData, {this, &ShopItemUI::UpdateShow});
}

std::string ShopItemUITwo::PriceText() const {
  return PriceOf(*shopItemData, ShopCell::Second);
}

// Returns how often the player can still buy the offer.
std::string ShopItemUITwo::LimitText() const {
  const ShopType type = shopItemData->type;
  const std::string left = OfferLimit(*shopItemData).Left();
  if (type == ShopType::DayLimit) return "今日可购买：" + left;
  if (type == ShopType::ForeverLimit) return "永久可购买：" + left;
  if (type == ShopType::MonthLimit) return "本月可购买：" + left;
  if (type != ShopType::Normal) return "";
  return TextManager::SetColor("无购买次数限制", ColorMySelf::Dark);
}

std::string ShopItemUITwo::RefusalText() const {
  return shopItemData->type == ShopType::MonthLimit ? "本月剩余次数不足，无法购买"
                                                    : "剩余次数不足，无法购买";
}
