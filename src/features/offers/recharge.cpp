#include "rules/recharge.h"

#include "config/shop.h"
#include "config/vip.h"
#include "core/Bootstrap.h"
#include "core/TextManager.h"
#include "features/offers/offers.h"
#include "features/offers/paidoffer.h"
#include "protocol/enums.h"
#include "rules/cards.h"
#include "rules/quality.h"
#include "ui/BaseUI.h"
#include "ui/PagesAbove.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns how often the player can still buy an offer, and what bonus it has.
std::string LeftText(const ShopItemData& offer) {
  const OfferLimit limit(offer);
  const int left = limit.most - limit.bought;
  switch (offer.type) {
    case ShopType::DayLimit:
      return fmt::format("今日可购买：{}次", left);
    case ShopType::ForeverLimit:
      return fmt::format("剩余可购买：{}次", left);
    case ShopType::MonthLimit:
      return fmt::format("本月可购买：{}次", left);
    case ShopType::FirstTimesBuy:
      return limit.bought < 1 ? "首次双倍" : "赠送10%";
    default:
      return "可无限购买";
  }
}

void Buy(const ShopItemData& offer) {
  if (MayStillBuy(offer)) BuyWithBonus(offer);
}

// An offer in the list of top-ups. A tap on it starts the purchase.
class ChongzhiItemUI final : public Component {
 public:
  void SetItemData(const ShopItemData* shown) {
    offer = shown;
    // The first purchase of some offers brings more, so desc02 describes the later ones.
    const bool isBoughtAgain = OfferLimit(*offer).bought > 0 && offer->desc02 != "0";
    icon.SetPicture(fmt::format("thing {} {}", offer->iconQuality, offer->name));
    nameText.SetText(TextManager::SetQualityColor(offer->name, offer->iconQuality));
    priceText.SetText("{}元", offer->price);
    descText.SetText(isBoughtAgain ? offer->desc02 : offer->desc);
    leftTimesText.SetText(LeftText(*offer));
  }

 private:
  void OnItemBtnClick() {
    if (offer && HasRoomFor(*offer)) AfterRealName({this, [this] { Buy(*offer); }});
  }

  Image icon{this, "IconBg/Image"};
  Label nameText{this, "infoTextBg/nameText"};
  Label priceText{this, "infoTextBg/priceText"};
  Label descText{this, "infoTextBg/descText"};
  Label leftTimesText{this, "infoTextBg/leftTimesBg/Text"};
  Button itemBtn{this, "", &ChongzhiItemUI::OnItemBtnClick};

  const ShopItemData* offer = nullptr;
};

// The page where the player buys spirit stones and other offers with real money.
class ChongzhiPanel final : public SinglePanel<ChongzhiPanel> {
 public:
  void UpdateShow() override {
    offers.Fill(OffersForMoney(), &ChongzhiItemUI::SetItemData);
    static const VipData none;
    const VipData* found = Tables().vipData.Find(Player().vipLevel);
    const VipData& level = found ? *found : none;
    const int yuan = Player().chongzhizuanshi / stonesPerYuan;  // that he has paid so far
    huiyuanText.SetText("{}\n会员进度：{}/{}\n您当前已累计充值{}元\n剩余可兑换充值积分：{}",
                        level.name, std::min(Player().vipExp, level.upexp), level.upexp, yuan,
                        Player().chongzhijifen);
    huiyuanImage.SetItem(level.name, Quality::Gold);
  }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Purchases, VQPROPTYPE_VIPEXP, VQPROPTYPE_VIPLV,
              VQPROPTYPE_CHONGZHIZUANSHI, VQPROPTYPE_CHONGZHIJIFEN});
  }
  // While an app store reviews the game, other pages are hidden, so this page adds their offers.
  static std::vector<const ShopItemData*> OffersForMoney() {
    constexpr int ownShop = 103, eventShop = 115;
    std::vector<const ShopItemData*> offers = OffersOf(ownShop);
    std::erase_if(offers, [](const ShopItemData* offer) {
      return offer->type == ShopType::ForeverLimit && !OfferLimit(*offer).MayBuy();
    });
    if (!Player().CheckAppStoreShenhe()) return offers;
    for (const ShopItemData* offer : OffersOf(eventShop)) offers.push_back(offer);
    if (const ShopItemData* card = Tables().shopItemData.Find(FateCard::offer))
      offers.push_back(card);
    return offers;
  }

  Image huiyuanImage{this, "huiyuanTextBg/huiyuanImage"};
  Label huiyuanText{this, "huiyuanTextBg/Text"};
  Button huiyuanBtn{this, "huiyuanBtn", [] { PagesAbove::Open("TequanPanel"); }, "特权"};
  Button jifenBtn{this, "jifenBtn", [] { PagesAbove::Open("JifenShopPanel"); }, "积分商店"};
  Rows<ChongzhiItemUI> offers{this, "list"};
};

// The dialog in which the player confirms a purchase with real money. `param1` points to the offer.
class BuyRMBPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Purchases}); }
  void OnShow(Any param1, Any param2, Args args) override {
    offer = Param<const ShopItemData*>(param1);
    BaseUI::OnShow(param1, param2, args);
  }
  void OnUpdateShow(Any, Args) override {
    if (!offer) return Hide();
    nameText.SetText(TextManager::SetQualityColor(offer->name, offer->iconQuality));
    desc.SetText(offer->desc);
    costText.SetText("购买消耗:￥{}", offer->price);
    icon.SetItem(offer->name, offer->iconQuality);
    timesText.SetText(TimesText());
  }
  // Returns how often the player can still buy the offer.
  std::string TimesText() const {
    const OfferLimit limit(*offer);
    const int left = limit.most - limit.bought;
    switch (offer->type) {
      case ShopType::DayLimit:
        return fmt::format("今日剩余可购买次数：{}", left);
      case ShopType::ForeverLimit:
        return fmt::format("剩余可购买次数：{}", left);
      case ShopType::MonthLimit:
        return fmt::format("本月剩余可购买次数：{}", left);
      default:
        return "剩余可购买次数：无限制";
    }
  }
  void OnSureBtnClick() {
    if (!offer || !HasRoomFor(*offer)) return;
    const bool staysOpen = Bootstrap::bZelphu || !Player().bShiMing;
    AfterRealName({this, [this] { Buy(*offer); }});
    if (!staysOpen) Hide();
  }

  Image icon{this, "IconBg/#icon"};
  Label nameText{this, "IconBg/#nameText"};
  Label desc{this, "IconBg/#desc"};
  Label costText{this, "#costText"};
  Label timesText{this, "#timesText"};
  Button sureBtn{this, "#sureBtn", &BuyRMBPanel::OnSureBtnClick, "购买"};

  const ShopItemData* offer = nullptr;
};

}  // namespace

void RegisterRecharge() {
  MyLauncher::Add<ChongzhiPanel>("ChongzhiPanel", "充值");
  MyLauncher::Add<BuyRMBPanel>("BuyRMBPanel", "购买");
}
