#include <algorithm>

#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/itemnames.h"
#include "config/magicweapon.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/bosses/attack.h"
#include "features/trade/AuctionPanel.h"
#include "features/trade/listings.h"
#include "features/trade/trade.h"
#include "player/InventoryItem.h"
#include "player/itemtexts.h"
#include "player/sales.h"
#include "protocol/gearwork.h"
#include "rules/quality.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

// Base class of the details windows for items at the auction house.
class ListingSheet : public BaseUI {
 protected:
  struct Texts {
    std::string name;
    std::vector<std::string> facts;
    std::string properties;
  };
  virtual Texts Describe(const PaiMaiItemInfo& listing) = 0;
  virtual void OnBuyBtnClick() {
    if (MayBuy()) Send();
  }
  virtual void OnCharBtnClick() { MessageManger::Show("暂未开放"); }

  bool MayBuy() const;
  void Buy();
  void BuyAtAnyPrice();
  void Send();

  std::optional<PaiMaiItemInfo> info;  // empty after the purchase

 private:
  void OnShow(Any listing, Any, Args) override;

  ItemIcon equipIcon{this, "equipIcon"};
  Label nameText{this, "equipName"};
  Rows<Text> facts{this, "facts"};
  Group scroll{this, "info"};
  Label basedescText{this, "info/basedescText"};
  Label proText{this, "info/proText"};
  Label priceText{this, "priceText"};
  Button charBtn{this, "keys/charBtn", &ListingSheet::OnCharBtnClick, "联系卖家"};
  Button buyBtn{this, "keys/buyBtn", &ListingSheet::OnBuyBtnClick, "购买"};
};

// Describes goods in the auction house. Without a new `listing`, shows the last one again.
void ListingSheet::OnShow(Any listing, Any, Args) {
  const auto* given = std::any_cast<PaiMaiItemInfo>(&listing);
  if (given) info = *given;
  if (!info) return Hide();
  const Inventory* row = Tables().inventory.Find(info->cfgID);
  if (!row) {
    MessageManger::Show("物品打开失败");
    return Hide();
  }
  const Texts texts = Describe(*info);
  equipIcon.Show(*row, info->count);
  nameText.SetText(texts.name);
  facts.Fill(texts.facts, &Text::Set);
  basedescText.SetText("描述：" + row->des);
  proText.SetText(texts.properties);
  priceText.SetText("价格：{}交易通货", info->price);
  charBtn.SetReady(false);  // the player can't contact sellers yet
  scroll.ScrollToTop();
}

// Returns whether the player can buy these goods. If not, a toast says why.
bool ListingSheet::MayBuy() const {
  const char* refusal = !info                              ? "物品为空"
                        : IsExpired(*info)                 ? "物品已过期"
                        : Player().dealMoney < info->price ? "货币不足"
                                                           : nullptr;
  if (refusal) MessageManger::Show(refusal);
  return !refusal;
}

// Buys the item. If it costs a tenth of the player's money or more, he is asked first.
void ListingSheet::Buy() {
  if (!MayBuy()) return;
  constexpr double much = 0.1;
  if (info->price < much * Player().dealMoney) return BuyAtAnyPrice();
  SureDialoguePanel::Show("购买道具", "该道具价格已经超过你资产的10%，是否确认购买？",
                          {this, &ListingSheet::BuyAtAnyPrice});
}

void ListingSheet::BuyAtAnyPrice() {
  if (!MayBuy()) return;
  Send();
  Hide();
}

// Sends the purchase, with the category and type in which the player has found the item.
void ListingSheet::Send() {
  const Ref<AuctionPanel>& browser = AuctionPanel::_instance;
  const int category = browser ? int(browser->type) : info->subType;
  const int kind = browser ? browser->childType : info->rootType;
  Model().CTosBuyPaiMaiHangItem(category, kind, info->index).ShowWait();
  info.reset();
}

std::string Red(const std::string& what, bool isMissing) {
  return isMissing ? TextManager::SetRedColor(what) : what;
}

// --- Equipment ---

class AuctionEquInfoPanel final : public ListingSheet {
  Texts Describe(const PaiMaiItemInfo& listing) override;
  void OnBuyBtnClick() override {
    if (!MayBuy()) return;
    SureDialoguePanel::Show(
        "购买道具", fmt::format("是否愿意花费{}交易通货，购买{}", info->price, NameOf(*info)),
        {this, &AuctionEquInfoPanel::Buy});
  }
};

// Returns a text such as 2/5, or `none` in red if this piece can't have any.
std::string Ratio(int number, int most, const char* none) {
  if (most == 0) return TextManager::SetRedColor(none);
  return TextManager::SetQualityColor(fmt::format("{}/{}", number, most), Quality::White);
}

// Sealed equipment reveals neither its attributes nor how it was improved.
ListingSheet::Texts AuctionEquInfoPanel::Describe(const PaiMaiItemInfo& listing) {
  EquipInfo piece = listing.equipInfo ? *listing.equipInfo : EquipInfo();
  piece.configID = listing.cfgID;
  const Shared<InventoryItem> it = InventoryItem::From(piece);
  std::string limit, name;
  ToolManager::SetEquipStr(*it, limit, name);
  const bool isSealed = it->fengYinFlag == Seal::Closed;
  const int gems = int(std::ranges::count_if(it->holeIDs, [](int gem) { return gem != 0; }));
  std::vector<std::string> facts{limit, TextManager::SetBindText(*it)};
  if (isSealed) facts.push_back(TextManager::SetQualityColor("未解封", Quality::Red));
  facts.push_back(isSealed ? "初始评分：封印中" : fmt::format("初始评分：{}", it->ComputePower()));
  facts.push_back("部位：" + it->invetory->equipTypeName);
  facts.push_back(isSealed ? "强化状态：封印中"
                           : "强化状态：" + Ratio(it->strengthLevel, it->strengthMax, "不可强化"));
  facts.push_back(fmt::format("售价：{}", SalePrice(*it->invetory)));
  facts.push_back(isSealed ? "宝石孔：封印中" : "宝石孔：" + Ratio(gems, it->holes, "不可镶嵌"));
  if (it->fengYinFlag == Seal::Broken)
    facts.push_back(TextManager::SetQualityColor("已解封", Quality::Orange));
  const std::string properties =
      isSealed ? "基础属性：封印中"
               : ToolManager::GetEquipProDescText(*it, /*character=*/nullptr, /*playerName=*/"");
  return {name, facts, properties};
}

// --- Items that can be stacked ---

class AuctionInventoryInfoPanel final : public ListingSheet {
  Texts Describe(const PaiMaiItemInfo& listing) override {
    const Inventory& row = Tables().inventory[listing.cfgID];
    Texts texts{row.name, {"道具", "卖家：" + OwnerOf(listing)}, ""};
    if (IsOwnedAlready(row)) texts.facts.push_back(TextManager::SetRedColor("早已拥有，只可转手"));
    return texts;
  }
  void OnBuyBtnClick() override {
    if (!MayBuy()) return;
    SureDialoguePanel::Show("购买道具",
                            fmt::format("是否确认花费{}交易通货购买{}", info->price,
                                        ItemName(info->cfgID, int64_t{info->count})),
                            {this, &AuctionInventoryInfoPanel::Buy});
  }
  void OnCharBtnClick() override { MessageManger::Show("对方不在线，无法沟通！"); }
};

// --- Treasures and their parts, which are bought without a confirm dialog ---

MagicWeaponInfo StateOf(const PaiMaiItemInfo& listing) {
  MagicWeaponInfo state = listing.magicWeaponInfo ? *listing.magicWeaponInfo : MagicWeaponInfo();
  state.index = listing.index;
  state.configID = listing.cfgID;
  return state;
}

// Treasures can't be traded yet, so nothing opens the details windows for them.
class AuctionFaBaoInfoPanel final : public ListingSheet {
  Texts Describe(const PaiMaiItemInfo& listing) override;
};

// Returns the attribute that the growth of a treasure favours.
std::string FavouredAttribute(int attribute) {
  constexpr std::string_view names[] = {"攻击",     "防御",     "气血",     "真元",    "眩晕抗性",
                                        "虚弱抗性", "魅惑抗性", "昏睡抗性", "禁法抗性"};
  if (attribute == 0) return "未知";
  if (attribute < 0 || attribute > std::ssize(names)) return "";
  return TextManager::SetColor(names[attribute - 1], ColorMySelf::Orange);
}

// Describes a treasure (法宝). Conditions that the player doesn't meet are red.
ListingSheet::Texts AuctionFaBaoInfoPanel::Describe(const PaiMaiItemInfo& listing) {
  constexpr std::string_view qualities[] = {"垃圾", "宝器", "仙品", "神品", "天品"};
  const Shared<InventoryItem> it = InventoryItem::From(StateOf(listing));
  const MagicWeaopnItem& treasure = *it->magicWeaponItem;
  const MagicWeapon& row = *treasure.magicWeapon;
  const JingJieData* realm = Tables().jingJieData.Find(row.requiredJingejieLv);
  Texts texts{
      it->invetory->name,
      {"法宝主人：" + PlainText(treasure.playerName), fmt::format("当前成长度：{}", treasure.exp),
       fmt::format("法宝等级：{}", treasure.lv),
       "血炼方向：" + FavouredAttribute(treasure.xiangxingIndex),
       Red(fmt::format("等级要求：{}", row.requiredLv), MainLevel() < row.requiredLv),
       Red("境界要求：" + (realm ? realm->name : ""),
           Player().jingjieLevel < row.requiredJingejieLv),
       fmt::format("售价：{}", it->invetory->salePrice)},
      ToolManager::GetFabaoProDescText(*it, /*character=*/nullptr)};
  if (row.quality >= 1 && row.quality <= std::ssize(qualities))
    texts.facts.push_back(fmt::format("法宝品质：{}", qualities[row.quality - 1]));
  return texts;
}

class AuctionFaBaoPartInfoPanel final : public ListingSheet {
  Texts Describe(const PaiMaiItemInfo& listing) override;
  void OnCharBtnClick() override {}
};

// Describes a part of a treasure (法宝). A level that the player hasn't reached is red.
ListingSheet::Texts AuctionFaBaoPartInfoPanel::Describe(const PaiMaiItemInfo& listing) {
  const Shared<InventoryItem> it = InventoryItem::From(StateOf(listing));
  const MagicWeaponPart& part = *it->magicWeaponPartItem->magicweaponPart;
  std::string name = it->invetory->name;
  if (it->strengthLevel >= 1)
    name = TextManager::SetQualityColor(fmt::format("{}（淬炼+{}）", name, it->strengthLevel),
                                        Quality::Green);
  constexpr int accessory = 1;  // the other part is a manual
  return {name,
          {part.pos == accessory ? "法宝辅件" : "法宝秘笈",
           Red(fmt::format("等级要求：{}", part.requiredLv), MainLevel() < part.requiredLv),
           fmt::format("售价：{}", it->invetory->salePrice)},
          ToolManager::GetMagicWeaponProDescText(*it, /*character=*/nullptr)};
}

}  // namespace

void RegisterListingSheets() {
  constexpr const char* look = "AuctionInfoPanel";
  MyLauncher::Add<AuctionEquInfoPanel>("AuctionEquInfoPanel").LooksLike(look);
  MyLauncher::Add<AuctionInventoryInfoPanel>("AuctionInventoryInfoPanel").LooksLike(look);
  MyLauncher::Add<AuctionFaBaoInfoPanel>("AuctionFaBaoInfoPanel").LooksLike(look);
  MyLauncher::Add<AuctionFaBaoPartInfoPanel>("AuctionFaBaoPartInfoPanel").LooksLike(look);
}
