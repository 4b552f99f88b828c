// The panel where the player selects items that the spirit servant (lingpu) buys for him.

#include <tsl/ordered_map.h>

#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/servant/servant.h"
#include "player/LocalCacheData.h"
#include "player/terms.h"
#include "protocol/task.h"
#include "rules/shops.h"
#include "ui/BaseUI.h"
#include "ui/BuyPanel.h"
#include "ui/ItemRows.h"
#include "ui/Series.h"
#include "ui/SinglePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

// The id of the tab for all offers. Other tabs have the id of their currency.
constexpr int allOffers = 21;

int Left(const ShopItemData& offer) {
  const OfferLimit limit(offer);
  return limit.most - limit.bought;
}

// Returns whether the offer is ticked, or nothing if the player has neither ticked nor unticked it.
std::optional<bool> FindTick(const auto& ticks, const ShopItemData& offer) {
  const auto ofCurrency = ticks.find(int(offer.saleType));
  if (ofCurrency == ticks.end()) return {};
  const auto tick = ofCurrency->second.find(offer.id);
  if (tick == ofCurrency->second.end()) return {};
  return tick->second;
}

// A row with an offer of the shop. The player can buy it, or tick it for the automatic purchases.
class ItemLingPuShop final : public Component {
 public:
  void SetInfo(const ShopItemData& offer, bool isTicked);

 private:
  std::string WhyNot() const;
  void OnBuyClick() {
    if (shopItemData) BuyPanel::Show(*shopItemData);
  }
  void OnTick(bool isOn);

  Image icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label cost{this, "cost"};
  Label count{this, "count"};
  Toggle isBuy{this, "Toggle", &ItemLingPuShop::OnTick};
  Button buyBtn{this, "buyBtn", &ItemLingPuShop::OnBuyClick, "购买", &ItemLingPuShop::WhyNot};

  const ShopItemData* shopItemData = nullptr;
};

// A tab for the offers in one currency.
class ItemLingPuShopTag final : public Component {
 public:
  void SetInfo(int type, bool isChosen) {
    std::string name =
        type == allOffers ? "全部" : ToolManager::GetShopCurrency(ShopSaleType(type));
    std::erase(name, 'x');
    label.SetText(std::move(name));
    chosen.SetActive(isChosen);
  }

 private:
  Image chosen{this, "chosen"};
  Label label{this, "Text"};
};

// The panel where the player ticks offers, and then lets his servant buy all of them.
class LingPuShopPanel final : public SinglePanel<LingPuShopPanel, BaseUI> {
 public:
  void togisOn(const ShopItemData& offer, bool isOn) {
    listShop[int(offer.saleType)][offer.id] = isOn;
    ShowTotal();
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Purchases}); }
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any, Args) override;
  void OnHide(Any) override;
  void OnFrame(float seconds) override;

  bool IsTicked(const ShopItemData& offer) const;
  void UpdateShopTag(int type);
  void ShowTotal();
  void Toggle_ToggleChanged(bool isOn);
  void Toggle_togAllChanged(bool isOn);
  std::string WhyNothingToBuy() const;
  void OnButton_BtnGetClick();
  std::optional<Request> BuyNext();
  std::optional<Request> Buy(const ShopItemData& offer, int left) const;
  void OnBought(Series::End end);

  Toggle tog{this, "toggles/Toggle", &LingPuShopPanel::Toggle_ToggleChanged, "常购物品"};
  Toggle togAll{this, "toggles/togAll", &LingPuShopPanel::Toggle_togAllChanged, "全选"};
  ItemRows<ItemLingPuShopTag, int> list02{this, "tabs", &LingPuShopPanel::UpdateShopTag, 6};
  Rows<ItemLingPuShop> list{this, "list"};
  Label total{this, "total"};
  Button btnGet{this, "BtnGet", &LingPuShopPanel::OnButton_BtnGetClick, "开始购买",
                &LingPuShopPanel::WhyNothingToBuy};
  Group buyBg{this, "buyBg"};
  Label hint{this, "buyBg/hint"};
  Button btnStop{this, "buyBg/BtnStop", [this] { buying.Stop(); }, "停止"};
  Button closeBtn{this, "closeBtn", &LingPuShopPanel::Panel::Hide};
  Series buying{this, &LingPuShopPanel::OnBought, 0.2f};

  std::vector<int32_t> shops;
  tsl::ordered_map<int, std::vector<const ShopItemData*>> shopItemDatas;  // by currency
  // Which offers the player has ticked or unticked, by their currency and their id.
  std::map<int, std::map<int, bool>> listShop;
  int type = allOffers;
  size_t sendIndex = 0;  // the index of the offer that is being bought
  int leftBefore = -1;   // how many of this offer were left before the last request
  float hintTime = 0;
};

void ItemLingPuShop::SetInfo(const ShopItemData& offer, bool isTicked) {
  shopItemData = &offer;
  icon.SetItem(offer.name, offer.iconQuality);
  nameText.SetText(offer.name);
  const OfferPrice price(offer);
  cost.SetText("{}x{}", price.money, price.amount);
  count.SetText("剩余{}次", Left(offer));
  isBuy.Set(isTicked);
  isBuy.SetText(isTicked ? "可购买" : "不可购买");
}

void ItemLingPuShop::OnTick(bool isOn) {
  isBuy.SetText(isOn ? "可购买" : "不可购买");
  LingPuShopPanel::Instance().togisOn(*shopItemData, isOn);
}

std::string ItemLingPuShop::WhyNot() const {
  return shopItemData && !OfferLimit(*shopItemData).MayBuy() ? "剩余次数不足，无法购买" : "";
}

// On this panel, the player ticks what the servant shall buy in these shops (`param1`).
void LingPuShopPanel::OnShow(Any param1, Any param2, Args args) {
  shops = Param<std::vector<int32_t>>(param1);
  type = allOffers;   // opens the tab that lists all offers
  tog.Set(true);      // ticks his usual purchases there
  togAll.Set(false);  // would tick every offer there
  buyBg.SetActive(false);
  BaseUI::OnShow(param1, param2, args);
}

// Collects the offers that the player can buy a limited number of times each day.
void LingPuShopPanel::OnUpdateShow(Any, Args) {
  shopItemDatas.clear();
  shopItemDatas.try_emplace(allOffers);  // tabs are shown in this order, so this is the first one
  for (const int shop : shops)
    for (const ShopItemData* offer : OffersOf(shop)) {
      if (offer->type != ShopType::DayLimit) continue;
      shopItemDatas[int(offer->saleType)].push_back(offer);
      shopItemDatas[allOffers].push_back(offer);
    }
  UpdateShopTag(type);
}

// Shows a tab. There is one for each currency, and one for all offers.
void LingPuShopPanel::UpdateShopTag(int chosen) {
  if (!shopItemDatas.contains(chosen)) return;
  type = chosen;
  std::vector<int> tabs;
  for (const auto& [tab, offers] : shopItemDatas) tabs.push_back(tab);
  list02.Fill(std::move(tabs),
              [this](ItemLingPuShopTag& item, int tab) { item.SetInfo(tab, tab == type); });
  std::vector<const ShopItemData*>& offers = shopItemDatas[type];
  std::ranges::sort(offers, {}, &ShopItemData::id);
  list.Fill(offers, [this](ItemLingPuShop& row, const ShopItemData* offer) {
    row.SetInfo(*offer, IsTicked(*offer));
  });
  ShowTotal();
}

// Shows what the ticked offers cost if the player buys each of them as often as he still can today.
void LingPuShopPanel::ShowTotal() {
  tsl::ordered_map<std::string, int64_t> sums;
  for (const ShopItemData* offer : shopItemDatas[type]) {
    if (!IsTicked(*offer) || Left(*offer) < 1) continue;
    const OfferPrice price(*offer, Left(*offer));
    sums[price.money] += price.amount;
  }
  std::string text;
  for (const auto& [money, sum] : sums)
    text += fmt::format("{}{}x{}", text.empty() ? "买满剩余次数，至多花费：" : "、", money,
                        ToolManager::NumShow(sum));
  total.SetText(text.empty() ? "勾选的物品，灵仆会买满剩余次数" : text);
}

// What the player has ticked since he opened this panel comes first. Otherwise the offer is ticked
// if it was when he last closed the panel, as long as the switch for his usual purchases is on.
bool LingPuShopPanel::IsTicked(const ShopItemData& offer) const {
  if (const auto newTick = FindTick(listShop, offer)) return *newTick;
  return tog.IsOn() && FindTick(LocalCacheData::lingpuShop, offer).value_or(false);
}

// Called for the switch that ticks the player's usual purchases. They appear as soon as the panel
// forgets what he has ticked on this tab since he opened it.
void LingPuShopPanel::Toggle_ToggleChanged(bool isOn) {
  if (!isOn) return;
  togAll.Set(false);
  for (const ShopItemData* offer : shopItemDatas[type])
    listShop[int(offer->saleType)].erase(offer->id);
  UpdateShopTag(type);
}

void LingPuShopPanel::Toggle_togAllChanged(bool isOn) {
  tog.Set(false);
  for (const ShopItemData* offer : shopItemDatas[type]) togisOn(*offer, isOn);
  UpdateShopTag(type);
}

std::string LingPuShopPanel::WhyNothingToBuy() const {
  const char* why = "请先勾选要采买的物品";
  if (const auto offers = shopItemDatas.find(type); offers != shopItemDatas.end())
    for (const ShopItemData* offer : offers->second) {
      if (!IsTicked(*offer)) continue;
      if (Left(*offer) > 0) return "";
      why = "勾选的物品今日已买完";
    }
  return why;
}

void LingPuShopPanel::OnButton_BtnGetClick() {
  sendIndex = 0;
  leftBefore = -1;
  buyBg.SetActive(true);
  buying.Start([this] { return BuyNext(); });
}

bool IsAnyBagFull() {
  const PlayerInfoForSocket& player = Player();
  const auto fullest =
      std::max({std::ssize(player.daojuItemList), std::ssize(player.inventoryItemlist),
                std::ssize(player.skillItemList)});
  return fullest >= player.inventoryNumMax;
}

// Requests the next purchase. One request can't always buy all that is left of an offer, because
// exchanges are made one by one. So this requests the same offer until none is left, and then goes
// on with the next ticked one. Returns nothing when all is bought or a bag is full.
std::optional<Request> LingPuShopPanel::BuyNext() {
  if (IsAnyBagFull()) {
    MessageManger::Show("背包上限，停止购买");
    return {};
  }
  const std::vector<const ShopItemData*>& offers = shopItemDatas[type];
  while (sendIndex < offers.size()) {
    const ShopItemData& offer = *offers[sendIndex];
    const int left = Left(offer);
    // If as many are left as before the last request, it has failed. Another one would fail, too.
    const bool hasFailed = left == leftBefore;
    if (IsTicked(offer) && left > 0 && !hasFailed) {
      leftBefore = left;
      if (std::optional<Request> request = Buy(offer, left)) return request;
    }
    ++sendIndex;
    leftBefore = -1;
  }
  return {};
}

// Buys as many of this item as the player can pay, at most `left`. Exchanges are made one by one.
std::optional<Request> LingPuShopPanel::Buy(const ShopItemData& offer, int left) const {
  const OfferPrice one(offer);
  if (!one.CanPay()) return {};
  int64_t count = offer.saleType == ShopSaleType::DuiHuan ? 1 : left;
  if (one.needed > 0) count = std::min(count, one.owned / one.needed);
  // This doesn't block the screen, so that the player can tap the button that stops the purchases.
  return Model().Send(GameServerMessage::TosShopBuy{
      .id = offer.id, .count = static_cast<int32_t>(std::min<int64_t>(count, mostBoughtAtOnce))});
}

void LingPuShopPanel::OnBought(Series::End) {
  buyBg.SetActive(false);
  UpdateShopTag(type);
}

void LingPuShopPanel::OnFrame(float seconds) {
  constexpr const char* texts[] = {"自动购买中.", "自动购买中..", "自动购买中..."};
  constexpr float beat = 0.5f;
  if (!buying.IsRunning()) return;
  hintTime += seconds;
  hint.SetText(texts[static_cast<size_t>(hintTime / beat) % std::size(texts)]);
}

void LingPuShopPanel::OnHide(Any) {
  buying.Stop();
  for (const auto& [money, ticks] : std::exchange(listShop, {}))
    for (const auto& [offer, isOn] : ticks) LocalCacheData::lingpuShop[money][offer] = isOn;
  LocalCacheData::SaveLingPuShop();
}

}  // namespace

void RegisterServantShop() {
  MyLauncher::Add<LingPuShopPanel>("LingPuShopPanel", "自动采买");
}
