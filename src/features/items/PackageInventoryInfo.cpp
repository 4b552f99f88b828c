#include "features/items/PackageInventoryInfo.h"

#include <algorithm>

#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/items/itemlines.h"
#include "player/InventoryItem.h"
#include "player/sales.h"
#include "protocol/gearwork.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

std::string Red(std::string_view text) {
  return fmt::format("\n<color=red>{}</color>", text);
}

// Some items give an amount of cultivation that depends on the player's realm. Returns a line with
// the current amount, or an empty text for other items.
std::string Insight(const Inventory& row) {
  const bool isCard = UseOf(row) == InfoType::JingjieXiuwei && ValueOf(row) == 0;
  // Two types of pills also do. The text of one type has this line until the player has taken the
  // first pill, and the text of the other type afterwards.
  constexpr uint32_t saysAfterwards = 9, saysBefore = 28;
  const bool hasTakenOne = Player().listDanYaoInfo.contains(row.id);
  const DanYaoData* pill = PillOf(row);
  const bool isPill = pill && pill->type == (hasTakenOne ? saysAfterwards : saysBefore);
  if (!isCard && !isPill) return "";
  return fmt::format("\n当前境界使用可获得{}点修为", InsightAt(Player().jingjieLevel));
}

// Returns whether the player still has this item in one of his bags.
bool IsInBag(const InventoryItem& it) {
  const PlayerInfoForSocket& player = Player();
  return std::ranges::any_of(
      std::initializer_list<const PlayerBags::Bag*>{
          &player.inventoryItemlist, &player.daojuItemList, &player.baoshiItemList,
          &player.magicWeaponItemList, &player.skillItemList},
      [&](const PlayerBags::Bag* bag) { return bag->contains(it.index); });
}

void SetLine(const Label& label, const std::string& text) {
  label.SetText(text);
  label.SetActive(!text.empty());
}

}  // namespace

void PackageInventoryInfo::OnCreate() {
  UpdateOn({PlayerChange::Bag});
}

void PackageInventoryInfo::Show(const Shared<InventoryItem>& shown) {
  it = shown;
  isOwned = IsInBag(*it);
  bShowTuJing = false;
  SinglePanel::Show();
}

// Describes an item, and offers up to three things that the player can do with it.
void PackageInventoryInfo::UpdateShow() {
  // The window closes when the last item of the stack has been used or sold.
  if (!it || (isOwned && !IsInBag(*it))) return Hide();
  const Inventory& row = *it->invetory;
  // Of equipment it shows only what is sealed.
  if (row.InventoryType == InventoryType::Equip && it->fengYinFlag != Seal::Closed) return Hide();
  inventoryIcon.Show(row);
  inventoryNameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  numtext.SetText(it->fengYinFlag == Seal::Closed
                      ? TextManager::SetColor("封印中", ColorMySelf::Red)
                      : fmt::format("持有数量：{}", it->count));
  bindText.SetText(TextManager::SetBindText(*it));
  SetLine(tips01, RequirementLine(row));
  SetLine(tips02, LimitsLine(row));
  ChooseOffers();
  // Items of the kind MoJu have a price, too, though players can only take them apart.
  const bool hasPrice = sellOffer.action == &PackageInventoryInfo::OnSellBtnClick || IsMoJu(row);
  SetLine(pricText, hasPrice ? "售价：" + ToolManager::NumShow(SalePrice(row)) : "");
  ShowOffer(useBtn, useOffer);
  ShowOffer(sellBtn, sellOffer);
  allBtn.SetActive(PillOf(row) && it->count > 1);
  basedescText.SetText(Description());
  // The window is as high as its description requires.
  constexpr float width = 615, textWidth = 527, heightOfOthers = 322;
  Object().SetSize({width, basedescText.PreferredHeight(textWidth) + heightOfOthers});
}

// Returns the item's description with its effect in the player's realm. In the tables, '|' stands
// for a new line.
std::string PackageInventoryInfo::Description() const {
  const Inventory& row = *it->invetory;
  std::string text = row.des;
  const InventoryType kind = row.InventoryType;
  if (kind == InventoryType::Card || kind == InventoryType::Drag)
    text += Insight(row) + PillLimits(row);
  constexpr int wisdomTea = 524, breakthroughPill = 530;  // They give more in a higher realm.
  if (row.id == wisdomTea || row.id == breakthroughPill)
    if (const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel))
      text += Red(fmt::format("当前境界：{}期", realm->bigName));
  if (bShowTuJing) text += SourceLines(row);
  std::ranges::replace(text, '|', '\n');
  return text;
}

void PackageInventoryInfo::OntujingBtnClick() {
  bShowTuJing = !bShowTuJing;
  UpdateShow();
}

void PackageInventoryInfo::ShowOffer(const Button& button, const Offer& offer) {
  button.SetActive(!offer.caption.empty());
  button.SetText(offer.caption);
}

void PackageInventoryInfo::Do(const Offer& offer) {
  if (it && offer.action) (this->*offer.action)();
}

// Decides what useBtn and sellBtn do with this kind of item: their captions, their actions, and the
// functions that say why an action isn't possible now.
void PackageInventoryInfo::ChooseOffers() {
  using This = PackageInventoryInfo;
  const Inventory& row = *it->invetory;
  useOffer = {"使用", &This::UseOne};
  sellOffer = {"分解", &This::OnFenjieBtnClick, &This::WhyNotApart};
  switch (row.InventoryType) {
    case InventoryType::Jewel:
      useOffer.caption = "宝石升级";
      break;
    case InventoryType::Card:
    case InventoryType::Drag:
      return ChooseOffersForCard();
    case InventoryType::Haorenka:
      useOffer = {"合成", &This::UseOne, &This::WhyNotMerged};
      sellOffer.action = &This::OnFenjieSliderBtnClick;
      break;
    case InventoryType::GuBaoLingChen: {
      const bool canBeMerged = row.param1 > 0, canBeTakenApart = row.param2 > 0;
      useOffer = {canBeMerged ? "合成" : "", &This::UseOne, &This::WhyNotMerged};
      sellOffer = {canBeTakenApart ? "分解" : "", &This::OnFenjieSliderBtnClick,
                   &This::WhyNotApart};
      break;
    }
    case InventoryType::Huobanlinghun:
      useOffer = Player().characterData.contains(row.param1)
                     ? Offer{"进化", &This::UseOne}
                     : Offer{"激活", &This::UseOne, &This::WhyNotJoined};
      sellOffer.action = &This::OnLinghunshiFenjieBtnClick;
      break;
    case InventoryType::LingPo:
      useOffer = {"升级", &This::UseOne, &This::WhyNotRaised};
      sellOffer.action = &This::OnLingPoFenjieBtnClick;
      break;
    case InventoryType::SkillBook:
      useOffer = {"学习", &This::UseOne, &This::WhyNotLearned};
      sellOffer.action = &This::OnSKillBooksFenJieBtnClick;
      break;
    case InventoryType::Equip:
      useOffer = {"解封", &This::UseOne, &This::WhyNotUnsealed};
      sellOffer = {"出售", &This::OnSellBtnClick};
      break;
    default:
      useOffer = {};  // These items are used on other panels.
      if (IsMoJu(row)) {
        sellOffer.action = &This::OnMoJuFenJie;
        break;
      }
      sellOffer = {"出售", &This::OnSellBtnClick};
      if (ExchangeOf(row) >= 0) useOffer = {"兑换", &This::OnDuiHuanBtnClick};
  }
}

// Cards can be used one by one or all at once, so sellBtn also has a way to use them.
void PackageInventoryInfo::ChooseOffersForCard() {
  using This = PackageInventoryInfo;
  const Inventory& row = *it->invetory;
  const bool isPill = UseOf(row) == InfoType::QiFuGuoShi;
  const bool isUseless = row.InventoryType == InventoryType::Card &&
                         (IsHadForGood(row) || UseOf(row) == InfoType::None);
  if (isPill) {
    useOffer = {"使用", &This::UseOne, &This::WhyNotSwallowed};
    sellOffer = {"分解", &This::OnElixir, &This::WhyNotApart};
  } else if (isUseless) {
    useOffer = {};
    sellOffer = {"出售", &This::OnSellBtnClick};
  } else {
    useOffer = IsUsedOneByOne(row) ? Offer{} : Offer{"批量使用", &This::UseAll, &This::WhyNotUsed};
    sellOffer = {"使用", &This::UseOne, &This::WhyNotUsed};
  }
}
