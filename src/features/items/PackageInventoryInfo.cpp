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

// Some items give more cultivation in a higher realm. In the table, their amount is 0.
bool GivesByRealm(const Inventory& row) {
  return UseOf(row) == InfoType::JingjieXiuwei && ValueOf(row) == 0;
}

// Returns whether the text of this pill says how much cultivation it gives in the player's realm.
// Wisdom tea (悟道茶) says so until he has taken the first one. Pills of type 9, of which the table
// has none yet, say so from then on.
bool SaysWhatItGives(const DanYaoData& pill, bool hasTakenOne) {
  constexpr uint32_t wisdomTea = 28, afterFirst = 9;
  return hasTakenOne ? pill.type == afterFirst : pill.type == wisdomTea;
}

// Returns whether the player still has this item in one of his bags.
bool IsInBag(const InventoryItem& it) {
  const PlayerBags& bags = Player();
  for (const auto* bag : {&bags.inventoryItemlist, &bags.daojuItemList, &bags.baoshiItemList,
                          &bags.magicWeaponItemList, &bags.skillItemList})
    if (bag->contains(it.index)) return true;
  return false;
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
  const bool canBeSold = sellOffer.action == &PackageInventoryInfo::OnSellBtnClick;
  // Moulds (moju) have a price, too, though players can only take them apart.
  SetLine(pricText,
          canBeSold || IsMoJu(row) ? "售价：" + ToolManager::NumShow(SalePrice(row)) : "");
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
  const DanYaoData* pill = PillOf(row);
  const bool hasTakenOne = Player().listDanYaoInfo.contains(row.id);
  std::string text = row.des;
  if (GivesByRealm(row) || (pill && SaysWhatItGives(*pill, hasTakenOne)))
    text += fmt::format("\n当前境界使用可获得{}点修为", InsightAt(Player().jingjieLevel));
  const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
  if (GivesByRealm(row) && realm)
    text += fmt::format("\n<color=red>当前境界：{}期</color>", realm->bigName);
  text += PillLimits(row);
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

// Materials are used on other panels. Here, moulds (moju) can be taken apart, and the others sold.
// Some can also be exchanged.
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

// Pills can be used or taken apart. Cards can be used one by one or all at once, so both buttons
// are for using them. Cards that have no use for the player can only be sold.
void PackageInventoryInfo::ChooseOffersForCard() {
  using This = PackageInventoryInfo;
  const Inventory& row = *it->invetory;
  const bool isPill = UseOf(row) == InfoType::QiFuGuoShi;
  const bool isUseless = row.InventoryType == InventoryType::Card &&
                         (IsOwnedAlready(row) || UseOf(row) == InfoType::None);
  if (isPill) {
    useOffer = {"使用", &This::UseOne, &This::WhyNoSwallowing};
    sellOffer = {"分解", &This::OnElixir, &This::WhyNoTakingApart};
  } else if (isUseless) {
    useOffer = {};
    sellOffer = {"出售", &This::OnSellBtnClick};
  } else {
    useOffer = IsUsedOneByOne(row) ? Offer{} : Offer{"批量使用", &This::UseAll, &This::WhyNoUse};
    sellOffer = {"使用", &This::UseOne, &This::WhyNoUse};
  }
}
