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

// Some items give more cultivation in a higher realm. Returns whether this is such an item, and its
// text says how much it gives in the player's present realm.
bool ShowsCultivation(const Inventory& row) {
  if (UseOf(row) == InfoType::JingjieXiuwei) return ValueOf(row) == 0;  // others: a fixed amount
  // Two types of pills are such items, too. The text of one type only says it before the player has
  // taken the first pill, and that of the other type only afterwards.
  constexpr uint32_t saysItBefore = 28, saysItAfterwards = 9;
  const DanYaoData* pill = PillOf(row);
  const bool hasTakenOne = Player().listDanYaoInfo.contains(row.id);
  return pill && pill->type == (hasTakenOne ? saysItAfterwards : saysItBefore);
}

std::string CultivationLine(const Inventory& row) {
  if (!ShowsCultivation(row)) return "";
  const int cultivation = InsightAt(Player().jingjieLevel);
  return fmt::format("\n当前境界使用可获得{}点修为", cultivation);
}

// The texts of two items name the player's present realm. Returns an empty text for other items.
std::string PresentRealmLine(const Inventory& row) {
  constexpr int wisdomTea = 524, breakthroughPill = 530;
  if (row.id != wisdomTea && row.id != breakthroughPill) return "";
  const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
  return realm ? fmt::format("\n<color=red>当前境界：{}期</color>", realm->bigName) : "";
}

// Returns whether the player still has this item in one of his bags.
bool IsInBag(const InventoryItem& it) {
  const PlayerBags& bags = Player();
  for (const auto* bag : {&bags.inventoryItemlist, &bags.daojuItemList, &bags.baoshiItemList,
                          &bags.magicWeaponItemList, &bags.skillItemList})
    if (bag->contains(it.index)) return true;
  return false;
}

// Makes the window as high as the item's description requires.
void FitHeight(SceneObject& window, const Label& description) {
  constexpr float width = 615, textWidth = 527, heightOfOthers = 322;
  window.SetSize({width, description.PreferredHeight(textWidth) + heightOfOthers});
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
  const bool isSealed = it->fengYinFlag == Seal::Closed;
  // Equipment that isn't sealed has attributes, which only its own window shows (ShowPiece).
  if (row.InventoryType == InventoryType::Equip && !isSealed) return Hide();
  inventoryIcon.Show(row);
  inventoryNameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  numtext.SetText(isSealed ? TextManager::SetColor("封印中", ColorMySelf::Red)
                           : fmt::format("持有数量：{}", it->count));
  bindText.SetText(TextManager::SetBindText(*it));
  SetLine(tips01, RequirementLine(row));
  SetLine(tips02, LimitsLine(row));
  ChooseOffers();  // decides what sellBtn does with this item: sell it or something else
  const bool canBeSold = sellOffer.action == &PackageInventoryInfo::OnSellBtnClick;
  // Moulds (moju) have a price, too, though players can only take them apart.
  const bool hasPrice = canBeSold || IsMoJu(row);
  SetLine(pricText, hasPrice ? "售价：" + ToolManager::NumShow(SalePrice(row)) : "");
  ShowOffer(useBtn, useOffer);
  ShowOffer(sellBtn, sellOffer);
  allBtn.SetActive(PillOf(row) && it->count > 1);
  basedescText.SetText(Description());
  FitHeight(Object(), basedescText);
}

// Returns the item's whole description. In the tables, '|' stands for a new line.
std::string PackageInventoryInfo::Description() const {
  const Inventory& row = *it->invetory;
  std::string text = row.des;
  if (row.InventoryType == InventoryType::Card || row.InventoryType == InventoryType::Drag)
    text += CultivationLine(row) + PillLimits(row);
  text += PresentRealmLine(row);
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

// Decides what useBtn and sellBtn do with this kind of item, and how they say why they can't.
void PackageInventoryInfo::ChooseOffers() {
  using This = PackageInventoryInfo;
  const Inventory& row = *it->invetory;
  useOffer = {"使用", &This::UseOne};
  sellOffer = {"分解", &This::OnFenjieBtnClick, &This::WhyNoTakingApart};
  switch (row.InventoryType) {
    case InventoryType::Jewel:
      useOffer.caption = "宝石升级";
      break;
    case InventoryType::Card:
    case InventoryType::Drag:
      return ChooseOffersForCard();
    case InventoryType::Haorenka:
      useOffer = {"合成", &This::UseOne, &This::WhyNoMerging};
      sellOffer.action = &This::OnFenjieSliderBtnClick;
      break;
    case InventoryType::GuBaoLingChen: {
      const bool canBeMerged = row.param1 > 0, canBeTakenApart = row.param2 > 0;
      useOffer = {canBeMerged ? "合成" : "", &This::UseOne, &This::WhyNoMerging};
      sellOffer = {canBeTakenApart ? "分解" : "", &This::OnFenjieSliderBtnClick,
                   &This::WhyNoTakingApart};
      break;
    }
    case InventoryType::Huobanlinghun:
      useOffer = Player().characterData.contains(row.param1)
                     ? Offer{"进化", &This::UseOne}
                     : Offer{"激活", &This::UseOne, &This::WhyNoActivation};
      sellOffer.action = &This::OnLinghunshiFenjieBtnClick;
      break;
    case InventoryType::LingPo:
      useOffer = {"升级", &This::UseOne, &This::WhyNoUpgrade};
      sellOffer.action = &This::OnLingPoFenjieBtnClick;
      break;
    case InventoryType::SkillBook:
      useOffer = {"学习", &This::UseOne, &This::WhyNoLearning};
      sellOffer.action = &This::OnSKillBooksFenJieBtnClick;
      break;
    case InventoryType::Equip:
      useOffer = {"解封", &This::UseOne, &This::WhyNoUnsealing};
      sellOffer = {"出售", &This::OnSellBtnClick};
      break;
    default:
      ChooseOffersForMaterial();
  }
}

// Moulds (moju) can be taken apart, and other materials sold. Some can also be exchanged.
void PackageInventoryInfo::ChooseOffersForMaterial() {
  using This = PackageInventoryInfo;
  const Inventory& row = *it->invetory;
  useOffer = {};
  sellOffer = {"出售", &This::OnSellBtnClick};
  if (IsMoJu(row))
    sellOffer = {"分解", &This::OnMoJuFenJie, &This::WhyNoTakingApart};
  else if (ExchangeOf(row) >= 0)
    useOffer = {"兑换", &This::OnDuiHuanBtnClick};
}

// Pills can be swallowed or taken apart. Cards can be used or, if they are useless, sold.
void PackageInventoryInfo::ChooseOffersForCard() {
  using This = PackageInventoryInfo;
  const Inventory& row = *it->invetory;
  const bool isUseless = row.InventoryType == InventoryType::Card &&
                         (IsOwnedAlready(row) || UseOf(row) == InfoType::None);
  Offer &left = sellOffer, &right = useOffer;  // An empty offer hides its button.
  if (IsPill(row)) {
    left = {"分解", &This::OnElixir, &This::WhyNoTakingApart};
    right = {"使用", &This::UseOne, &This::WhyNoSwallowing};
  } else if (isUseless) {
    left = {"出售", &This::OnSellBtnClick};
    right = {};
  } else {
    left = {"使用", &This::UseOne, &This::WhyNoUse};
    right = IsUsedOneByOne(row) ? Offer{} : Offer{"批量使用", &This::UseAll, &This::WhyNoUse};
  }
}
