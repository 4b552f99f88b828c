#include "ui/offers.h"

#include <algorithm>

#include "config/copybooks.h"
#include "config/elixir.h"
#include "config/item.h"
#include "config/shop.h"
#include "config/trial.h"
#include "core/MessageManger.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "protocol/bag.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "rules/dharmabody.h"
#include "rules/goods.h"
#include "rules/recharge.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

constexpr int inPlain = 1, inSecond = 2, inMystery = 4;
constexpr int everywhere = inPlain | inSecond | inMystery;

struct Money {
  ShopSaleType type;
  const char* name;
  const char* refusal;
  int64_t (*owned)(const PlayerInfoForSocket& player);
  int cells;               // the types of lists that name this currency
  bool isReduced = false;  // the travelling merchant sells for less of it
};

using Wallet = PlayerInfoForSocket;  // it has a field for nearly every currency
template <auto field>
int64_t Owned(const Wallet& player) {
  return player.*field;
}

using enum ShopSaleType;
const Money moneys[] = {
    {Coin, "金钱", "金钱不足，无法购买", Owned<&Wallet::coin>, everywhere, true},
    {Diamond, "灵石", "灵石不足，无法购买", Owned<&Wallet::diamond>, everywhere, true},
    {Exp, "经验", "经验不足，无法购买",
     [](auto& player) { return player.character01 ? player.character01->exp : 0; }, everywhere,
     true},
    {Xiuwei, "修为", "修为不足，无法购买", Owned<&Wallet::jingjieCurrentXiuwei>, everywhere, true},
    {Renminbi, "转移积分", "转移积分不足，无法兑换", Owned<&Wallet::zhuanyiedu>, inPlain},
    {WencaiZhi, "文采值", "文采值不足，无法购买", Owned<&Wallet::wencaiValue>, everywhere, true},
    {JiyuanValue, "机缘值", "机缘值不足，无法购买", Owned<&Wallet::jiyuan>, everywhere, true},
    {Gongxian, "贡献", "贡献不足，无法购买", Owned<&Wallet::menpaiGongxian>, everywhere, true},
    {ChongzhiJifen, "积分", "积分不足，无法兑换", Owned<&Wallet::chongzhijifen>, 0},
    {ShiDe, "师德", "师德不足，无法购买", Owned<&Wallet::shideValue>, inPlain, true},
    {Zhanhun, "战魂", "战魂不足，无法购买", Owned<&Wallet::zhanhunPoint>, inPlain, true},
    {LeiTaiScore, "仙道积分", "仙道积分不足，无法兑换", Owned<&Wallet::LeiTaiLocalScore>, inPlain},
    {XianJingSuiPian, "仙晶碎片", "仙晶碎片不足，无法兑换",
     [](auto& player) { return int64_t{player.XianJingCount()}; }, inPlain | inSecond},
    {QiYuanDian, "奇缘点", "奇缘点不足，无法兑换", Owned<&Wallet::qiyuandian>, inPlain},
    {WuJinLianYu, "炼狱积分", "炼狱积分不足，无法兑换", Owned<&Wallet::wujinlianyuscore>, inPlain},
    {FengShenDian, "封神点", "封神点数不足，无法兑换",
     [](auto& player) {
       return int64_t{player.arenaPlayerInfo ? player.arenaPlayerInfo->fengshenPoint : 0};
     },
     inPlain | inSecond},
    {BuChangChongZhiJifen, "回馈积分", "回馈积分不足，无法兑换", Owned<&Wallet::shenmiJifen>,
     inSecond},
};

const Money* MoneyOf(const ShopItemData& offer) {
  const auto money = std::ranges::find(moneys, offer.saleType, &Money::type);
  return money == std::end(moneys) ? nullptr : &*money;
}

// Returns the toast for a player who has used or collected so much of this item that another one
// would have no effect. Returns nullptr if he may need one.
const char* WhyAtLimit(const Inventory& item) {
  const PlayerInfoForSocket& player = Player();
  for (const auto [id, page] : Tables().tianshuqitanData) {
    const auto lit = player.tianshuqitanItems.find(id);
    if (page->costID != item.id || lit == player.tianshuqitanItems.end()) continue;
    const int missing = PointsOf(*page) - lit->second->value;
    if (missing < 1) return "此页字帖已全部点亮";
    if (player.ComputeInventoryNum(item.id) >= missing * page->costNum)
      return "此页所缺的字帖已经备齐";
  }
  const bool isBodyAtTop = player.fashenInfo && player.fashenInfo->lv >= DharmaBody::lastLevel;
  if (item.id == Goods::skyPill && isBodyAtTop && Tables().lingGenData.Find(player.linggenLv) &&
      !Tables().lingGenData.Find(player.linggenLv + 1))
    return "灵根与法身皆已达到极限";
  const DanYaoData* pill =
      UseOf(item) == InfoType::QiFuGuoShi ? Tables().danyaoData.Find(ValueOf(item)) : nullptr;
  const auto swallowed = player.listDanYaoInfo.find(item.id);
  const bool isLimited = pill && pill->weekNums >= 0 && swallowed != player.listDanYaoInfo.end();
  return isLimited && swallowed->second->count >= pill->nums ? "此丹已经服满，再服无益" : nullptr;
}

// The effect of some items lasts for ever. Returns the toast for a player who has such an item
// already, or an empty text if he may need this one.
std::string WhyOwnedAlready(const Inventory& item) {
  constexpr std::pair<InfoType, const char*> lasting[] = {
      {InfoType::Shizhuang, "时装已激活，无法多次购买"},
      {InfoType::Chenghao, "称号已激活，无法多次购买"},
      {InfoType::XianDaoShu, "此术早已学会"},
      {InfoType::FenShenShu, "此术早已学会"},
      {InfoType::PlayerSkillBook, "该技能已经学习过！"},
      {InfoType::ElixirPeiFang, "所有丹方早已学会"}};
  const InfoType use = UseOf(item);
  const auto kind = std::ranges::find(lasting, use, [](const auto& each) { return each.first; });
  if (kind == std::end(lasting)) return "";
  if (IsOwnedAlready(item)) return kind->second;
  if (use == InfoType::ElixirPeiFang) return "";  // each of them teaches another recipe
  // ComputeInventoryNum doesn't look for skill books in skillItemList by itself.
  const bool isBook = item.InventoryType == InventoryType::SkillBook;
  const int owned =
      Player().ComputeInventoryNum(item.id, isBook ? &Player().skillItemList : nullptr);
  return owned > 0 ? "背包中已有" + item.name : "";
}

// Sets the price of an offer that is paid with items. If it costs several kinds of items, only the
// first kind is shown and checked here. The server checks the others.
void SetPriceInItems(OfferPrice& price, const ShopItemData& offer, int64_t count) {
  if (offer.duihuanIdArray.empty()) return;
  const int id = offer.duihuanIdArray[0];
  const Inventory* item = Tables().inventory.Find(id);
  if (!item) return;
  price.money = item->name;
  price.owned = Player().ComputeInventoryNum(id);
  price.amount = price.needed = count * offer.duihuaNumArray.at(0);
}

// Sets the price of an offer that is paid with mooncakes. These have the same id as the offer. Only
// the server checks whether the player has enough of them.
void SetPriceInMooncakes(OfferPrice& price, const ShopItemData& offer) {
  price.money = "月饼";
  price.refusal = "道具不足，无法购买";
  for (const auto& [index, item] : Player().daojuItemList)
    if (item->invetory->id == offer.id) price.owned += item->count;
  price.needed = 1;
}

}  // namespace

// Computes the price of `count` pieces: what the page shows (amount), and what the player has and
// needs. The travelling merchant asks for `percent` of the usual price. In a currency that isn't
// reduced, the player would need all of it, but so far the merchant sells nothing for these.
OfferPrice::OfferPrice(const ShopItemData& offer, int64_t count, int percent) {
  const int64_t usual = offer.price * count;
  amount = usual * percent / 100;
  if (const Money* currency = MoneyOf(offer)) {
    money = currency->name;
    refusal = currency->refusal;
    owned = currency->owned(Player());
    needed = currency->isReduced ? amount : usual;
    return;
  }
  refusal = "道具不足，无法兑换";
  if (offer.saleType == DuiHuan) SetPriceInItems(*this, offer, count);
  if (offer.saleType == YueBing) SetPriceInMooncakes(*this, offer);
}

bool OfferPrice::CanPay() const {
  if (owned >= needed) return true;
  MessageManger::Show(refusal);
  return false;
}

std::string MoneyIn(ShopCell cell, const ShopItemData& offer) {
  const Money* money = MoneyOf(offer);
  if (!money || !(money->cells & (1 << int(cell)))) return "";
  return offer.saleType == Gongxian ? "贡献值" : money->name;
}

// Finds out how many pieces the player has bought and may buy, for example today.
OfferLimit::OfferLimit(const ShopItemData& offer) {
  const auto found = Find(Player().shopBuyTimesData(), offer.id);
  const ShopBuyTimesData times = found ? *found : ShopBuyTimesData();
  const auto setLimit = [this](int boughtInSpan, int mostInSpan, const char* nameOfSpan) {
    isLimited = true;
    bought = boughtInSpan;
    most = mostInSpan;
    span = nameOfSpan;
  };
  bought = times.foreverTimes;  // purchases are also counted for offers without a limit
  if (offer.type == ShopType::DayLimit) setLimit(times.dayTimes, offer.dayTimes, "今日");
  if (offer.type == ShopType::MonthLimit) setLimit(times.monthTimes, offer.monTimes, "本月");
  if (offer.type == ShopType::ForeverLimit) setLimit(times.foreverTimes, offer.foreverTimes, "");
}

std::string OfferLimit::Left() const {
  return fmt::format("{}/{}", std::max(most - bought, 0), most);
}

std::string OfferLimit::Line(std::string_view what) const {
  return isLimited ? fmt::format("{}{}：{}", span, what, Left()) : "";
}

// Returns the toast for a player who has already bought as many pieces as he may.
std::string WhySoldOut(const ShopItemData& offer) {
  if (offer.type == ShopType::DayLimit) return "剩余次数不足，无法购买!";
  if (offer.type == ShopType::MonthLimit) return "本月剩余次数不足，无法购买!";
  return "剩余次数不足，无法购买";
}

// Refuses an offer that the player can't use: returns true, and a toast says why. Either he has
// reached the limit of an item, such as a pill, or he owns something that one needs only once, such
// as a costume. In a pack, limits don't count, because he may want it for its other items.
bool RefuseIfOwned(const ShopItemData& offer) {
  const bool isPack = offer.inventoryIDs.size() > 1;
  for (const int id : offer.inventoryIDs) {
    const Inventory* item = Tables().inventory.Find(id);
    if (!item) continue;
    const char* atLimit = isPack ? nullptr : WhyAtLimit(*item);
    const std::string refusal = atLimit ? atLimit : WhyOwnedAlready(*item);
    if (refusal.empty()) continue;
    MessageManger::Show(refusal);
    return true;
  }
  return false;
}

void ShowBought(const ShopItemData& offer, bool isFirst, std::string_view verb) {
  if (const int bonus = isFirst ? offer.value01 : offer.value02; bonus > 0)
    MessageManger::Show(fmt::format("灵石+{}", bonus + offer.price * stonesPerYuan));
  MessageManger::Show(fmt::format("恭喜您，{} {} 成功！", verb, offer.name));
}

std::vector<const ShopItemData*> OffersOf(int shopID) {
  std::vector<const ShopItemData*> offers;
  if (const ShopData* shop = Tables().shopData.Find(shopID))
    for (const int id : shop->shopItemArray)
      if (const ShopItemData* offer = Tables().shopItemData.Find(id)) offers.push_back(offer);
  return offers;
}
