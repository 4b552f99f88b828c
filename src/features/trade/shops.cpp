#include <algorithm>

#include "config/guide.h"
#include "config/shop.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/trade/trade.h"
#include "player/CharacterData.h"
#include "player/records/dress.h"
#include "protocol/arts.h"
#include "protocol/marriage.h"
#include "rules/alchemy.h"
#include "rules/titlegains.h"
#include "rules/titles.h"
#include "ui/BaseUI.h"
#include "ui/BuyPanel.h"
#include "ui/CatchesUp.h"
#include "ui/Cost.h"
#include "ui/Countdown.h"
#include "ui/HelpPanel.h"
#include "ui/MyUiManger.h"
#include "ui/Rows.h"
#include "ui/ShopItemUI.h"
#include "ui/SinglePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// A shop where the player pays with points. The parameter is the id of the shop:
//
//   MyLauncher::BaseCreatorShow("JiyuanShopPanel", 151);
class JiyuanShopPanel final : public BaseUI {
  void OnCreate() override {
    UpdateOn({PlayerChange::Title, VQPROPTYPE_JIYUANVALUE, VQPROPTYPE_SHIDE, VQPROPTYPE_ZHANHUN,
              VQPROPTYPE_DIAMOND, VQPROPTYPE_MONEY, PropCouple::LeiTaiLocalScore,
              PropCouple::qiyuandian, PropCouple::wujinlianyuscore});
  }
  void OnShow(Any shop, Any, Args) override {
    shopID = Param<int>(shop, shopID);
    goods.ScrollToTop();
    OnUpdateShow({}, {});
  }
  void OnUpdateShow(Any, Args) override {
    UpdateShowText();
    goods.Fill(OffersOf(shopID), &ShopItemUI::SetInfo);
  }
  void UpdateShowText();

  Label titleText{this, "titleText"};
  Label valueText{this, "valueText"};
  Rows<ShopItemUI> goods{this, "list"};

  int shopID = 113;
};

bool SellsSeeds(int shop) {
  constexpr int shops[] = {117, 118, 119, 120, 121, 122, 123, 133, 142, 202};
  return std::ranges::count(shops, shop) > 0;
}

// Shows the name of the shop, and how much the player has of its currency.
void JiyuanShopPanel::UpdateShowText() {
  const auto show = [this](const std::string& title, std::string_view what, int64_t owned) {
    titleText.SetText(title);
    valueText.SetText("{}：{}", what, owned);
  };
  const PlayerInfoForSocket& player = Player();
  constexpr int fair = 164;
  if (SellsSeeds(shopID) || shopID == fair) {
    // Some of these shops sell for coins, others for spirit stones. Their first offer tells which.
    const char* title = shopID == fair ? "庙会小摊" : "种子商店";
    const std::vector<const ShopItemData*> offers = OffersOf(shopID);
    if (offers.empty()) return show(title, "当前灵石", player.diamond);
    const OfferPrice price(*offers[0]);
    return show(title, "当前" + price.money, price.owned);
  }
  // In each of the other shops, the player pays with a certain kind of points.
  if (shopID == 104) return show("机缘兑换", "当前机缘", player.jiyuan);
  if (shopID == 112) return show("师德兑换", "当前师德", player.shideValue);
  if (shopID == 135) return show("仙道兑换", "当前积分", player.LeiTaiLocalScore);
  if (shopID == 151) return show("奇缘兑换", "奇缘点", player.qiyuandian);
  const ShopData* shop = Tables().shopData.Find(shopID);
  if (shopID == 160) return show(shop ? shop->name : "", "炼狱积分", player.wujinlianyuscore);
  show("战魂兑换", "当前战魂", player.zhanhunPoint);
}

// The dialog where the player pays spirit stones for coins. Each exchange of a day costs more.
class CoinExchangePanel final : public SinglePanel<CoinExchangePanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({VQPROPTYPE_CURDIANJINNUM}); }
  static int Worth() { return Alchemy::StonesAfter(Player().currentdianjinNum); }
  static int Price() {
    const int saved = HasTitle(Title::goldMaker) ? GainsOf(Title::goldMaker).alchemy : 0;
    return Worth() * (100 - saved) / 100;
  }
  static int Level() { return Player().character01 ? Player().character01->lv : 0; }
  static std::string WhyNoAlchemy();
  void OnSureBtnClick() { Model().CTosCoinExchange().Then({this, &CoinExchangePanel::UpdateShow}); }

  Label titleText{this, "titleText"};
  Label diamondText{this, "infoBg/diamondTextBg/Text"};
  Label coinText{this, "infoBg/coinTextBg/Text"};
  Button cancelBtn{this, "keys/cancleBtn", [this] { Hide(); }, "取消"};
  Button sureBtn{this, "keys/sureBtn", &CoinExchangePanel::OnSureBtnClick, "炼金", WhyNoAlchemy};
};

void CoinExchangePanel::UpdateShow() {
  titleText.SetText("点金术（今日可用 {}/{}）", Player().currentdianjinNum, Alchemy::timesADay);
  diamondText.SetText("{}", Price());
  coinText.SetText("{}", static_cast<int>(Alchemy::CoinsFor(Worth(), Level())));
}

std::string CoinExchangePanel::WhyNoAlchemy() {
  if (Player().currentdianjinNum >= Alchemy::timesADay) return "今日次数已满";
  if (Level() < Alchemy::firstLevel) return fmt::format("请{}级以后再来", Alchemy::firstLevel);
  return Player().diamond < Price() ? "灵石不够，无法操作" : "";
}

// --- The travelling merchant ---

// An offer of the travelling merchant, which the player can buy only a few times.
class ShopItemUIThree final : public Component {
 public:
  void SetInfo(const ShenMiShopItemInfo& listing);

 private:
  void OnBtnClick();
  bool IsSoldOut() const {
    if (offer->type == ShopType::DayLimit) return info.buyTimes >= offer->dayTimes;
    return OfferLimit(*offer).bought >= offer->foreverTimes;
  }
  std::string WhyNotSold() const { return IsSoldOut() ? "剩余次数不足，无法购买" : ""; }

  Image icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label zhekouText{this, "zhekouBg/zhekouText"};
  Button btn{this, "Button", &ShopItemUIThree::OnBtnClick, "", &ShopItemUIThree::WhyNotSold};
  Image maskBg{this, "MaskBg"};

  const ShopItemData* offer = nullptr;
  ShenMiShopItemInfo info;
};

// Shows an offer of the travelling merchant, with his discount.
void ShopItemUIThree::SetInfo(const ShenMiShopItemInfo& listing) {
  info = listing;
  offer = &Tables().shopItemData[listing.shopid];
  icon.SetItem(offer->name, offer->iconQuality);
  nameText.SetText(offer->name);
  // Chinese shops say how many tenths of the usual price they ask. Here, 8 means 80 to 89 percent.
  const int percent = info.discount;
  zhekouText.SetText("折扣:{}", percent / 10);
  maskBg.SetActive(IsSoldOut());
  // The button names the price only in common currencies. For others, BuyPanel names it.
  const std::string money = MoneyIn(ShopCell::Mystery, *offer);
  if (money.empty())
    return btn.SetText(IsSoldOut() ? TextManager::SetColor("已售罄", ColorMySelf::Red) : "购买");
  const int64_t price = int64_t{offer->price} * percent / 100;
  const bool isInStones = offer->saleType == ShopSaleType::Diamond;
  // Prices in spirit stones are written in full, the others in short, such as 12万.
  btn.SetText("{}x{}", money, isInStones ? std::to_string(price) : ToolManager::NumShow(price));
}

void ShopItemUIThree::OnBtnClick() {
  if (offer->type != ShopType::DayLimit && offer->type != ShopType::ForeverLimit) return;
  BuyPanel::Show(*offer, info, {&Model(), [] { Model().CTosGetShenMiShopData(); }});
}

// The shop of the travelling merchant, who comes for an hour when a demon (a boss) has been killed.
// The parameter is the time when he came:
//
//   MyLauncher::BaseCreatorShow("ShenMiShopPanel", reply.shopRefreshTime);
class ShenMiShopPanel final : public BaseUI, public CatchesUp {
 public:
  static inline Ref<ShenMiShopPanel> _instance;
  void Init(const std::vector<ShenMiShopItemInfo>& listings);

 private:
  void OnCreate() override { _instance = this; }
  // This also runs when a new day begins, because the merchant's offers change daily.
  void CatchUp() override { Model().CTosGetShenMiShopData().ShowMask(); }
  void OnShow(Any refreshTime, Any, Args) override;
  static void OnHelpClick();

  Label titleText{this, "titleText"};
  Label tailText{this, "tailText"};
  Countdown TimeText{this, "TimeText"};
  Button HelpBtn{this, "HelpBtn", &ShenMiShopPanel::OnHelpClick, "?"};
  Image cabinet{this, "scene/cabinet"};
  Rows<ShopItemUIThree> goods{this, "list", 3};

  std::vector<ShenMiShopItemInfo> known;
};

// Shows what the travelling merchant offers now.
void ShenMiShopPanel::Init(const std::vector<ShenMiShopItemInfo>& listings) {
  const auto offerOf = [](const ShenMiShopItemInfo& listing) {
    return std::pair(listing.shopid, listing.discount);
  };
  // If the merchant's offers have changed, the dialog for an old offer closes.
  const bool isSame = std::ranges::equal(listings, known, {}, offerOf, offerOf);
  if (!isSame) MyUiManger::CloseBtnClick("BuyPanel");
  known = listings;
  goods.Fill(listings, &ShopItemUIThree::SetInfo);
  cabinet.SetActive(!listings.empty());  // Without goods, the player sees the whole stall.
}

// `refreshTime` is when the merchant came, or 0 if that isn't known.
void ShenMiShopPanel::OnShow(Any refreshTime, Any, Args) {
  constexpr int stay = 3600;  // The merchant leaves after an hour.
  const int came = Param<int>(refreshTime), leaves = came + stay;
  const bool isTimeKnown = came > 0;
  if (isTimeKnown && Main::_instance->GetCurrentTime() >= leaves) {
    MessageManger::Show("神秘商人已经离开，请下次魔神死亡时再来");
    return Hide();
  }
  titleText.SetText("神秘商店");
  tailText.SetText("小本生意，真假难辨。");
  TimeText.SetActive(isTimeKnown);
  if (isTimeKnown) TimeText.Start(leaves, "剩余时间：{}");
  Model().Send(TosGetShenMiShopData{}).ShowSign();
}

// Explains the shop of the travelling merchant, and tells a story about him.
void ShenMiShopPanel::OnHelpClick() {
  HelpPanel::Instance().Show(
      "神秘商店",
      "#1、当魔神被击杀后，神秘商店就会出现。#2、神秘商店每次出现1个小时，请及时购买需求道具。"
      "#3、神秘商店物品价格随机浮动，没有任何规律可言。#4、小本经营，量小质优，一经售出，概不退换。"
      "#...#...#...##"
      "番外篇：行脚宗没有山门，弟子一人一担，走到哪里，哪里就是宗门。"
      "祖师留下一条规矩：只在刚打完架的地方摆摊，因为那里的人最缺东西，也最不爱还价。"
      "#...#...#...",
      HelpTextLoadType::ShenMiShopPanel);
}

}  // namespace

void LogicModel::STocCoinExchange(const TocCoinExchange& reply) {
  if (!reply.bSuccess) return MessageManger::Show("操作失败，请重试");
  MessageManger::Show(
      fmt::format("金钱 + {}{}", reply.getCoin,
                  reply.baojiTimes > 1 ? fmt::format("（{}倍暴击）", reply.baojiTimes) : ""));
}

void LogicModel::STocGetShenMiShopData(const TocGetShenMiShopData& reply) {
  if (ShenMiShopPanel::_instance) ShenMiShopPanel::_instance->Init(reply.items);
}

void LogicModel::STocShenMiShopBuy(const TocShenMiShopBuy& reply) {
  if (!reply.isSuccess) return;
  const ShopItemData& offer = Tables().shopItemData[reply.shopItemid];
  for (const int id : offer.inventoryIDs)
    if (id != 0) MessageManger::Show("获得:" + offer.name);
}

void RegisterShops() {
  MyLauncher::Add<JiyuanShopPanel>("JiyuanShopPanel", "兑换");
  MyLauncher::Add<CoinExchangePanel>("CoinExchanggePanel", "点金术");
  MyLauncher::Add<ShenMiShopPanel>("ShenMiShopPanel", "神秘商店");
}
