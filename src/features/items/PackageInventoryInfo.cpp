#include "features/items/PackageInventoryInfo.h"

#include <algorithm>

#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/skill.h"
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
  const DanYaoData* pill = PillOf(row);
  const bool isTea = UseOf(row) == InfoType::JingjieXiuwei && ValueOf(row) == 0,
             isWise = pill && pill->type == (Player().listDanYaoInfo.contains(row.id) ? 9u : 28u);
  if (!isTea && !isWise) return "";
  return fmt::format("\n当前境界使用可获得{}点修为", InsightAt(Player().jingjieLevel));
}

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
  const Lines lines = ChooseOffers();
  SetLine(tips01, lines.tips01);
  SetLine(tips02, lines.tips02);
  SetLine(pricText, lines.hasPrice ? "售价：" + ToolManager::NumShow(SalePrice(row)) : "");
  ShowOffer(useBtn, use);
  ShowOffer(sellBtn, sell);
  allBtn.SetActive(PillOf(row) && it->count > 1);
  basedescText.SetText(Description());
  constexpr float width = 615, textWidth = 527, others = 322;
  Object().SetSize({width, basedescText.PreferredHeight(textWidth) + others});
}

std::string PackageInventoryInfo::Description() const {
  const Inventory& row = *it->invetory;
  std::string text = row.des;
  const InventoryType kind = row.InventoryType;
  if (kind == InventoryType::Card || kind == InventoryType::Drag)
    text += Insight(row) + PillLimits(row);
  if (row.id == 530 || row.id == 524)
    if (const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel))
      text += Red(fmt::format("当前境界：{}期", realm->bigName));
  if (bShowTuJing)
    text += "\n\n" + TextManager::SetColor("来源：", ColorMySelf::Battle_Green) + "\n" + row.des02;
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

PackageInventoryInfo::Lines PackageInventoryInfo::ChooseOffers() {
  using This = PackageInventoryInfo;
  const Inventory& row = *it->invetory;
  const std::string level = std::to_string(row.lv);
  Lines lines;
  if (row.noFenJie) lines.tips02 = TextManager::SetQualityColor("不可分解", 5);
  use = {"使用", &This::UseOne};
  sell = {"分解", &This::OnFenjieBtnClick, &This::WhyNotApart};
  switch (row.InventoryType) {
    case InventoryType::Jewel:
      lines.tips01 = "宝石等级：" + level;
      use.caption = "宝石升级";
      break;
    case InventoryType::Card:
    case InventoryType::Drag:
      if (UseOf(row) == InfoType::QiFuGuoShi) {
        lines.tips01 = RealmLine("境界要求：", row.jingJieLv);
        use.why = &This::WhyNotSwallowed;
        sell.action = &This::OnElixir;
      } else if (row.InventoryType == InventoryType::Card &&
                 (IsHadForGood(row) || UseOf(row) == InfoType::None)) {
        lines.hasPrice = true;
        use = {};
        sell = {"出售", &This::OnSellBtnClick};
      } else if (IsUsedOneByOne(row)) {
        use = {};
        sell = {"使用", &This::UseOne, &This::WhyNotUsed};
      } else {
        use = {"批量使用", &This::UseAll, &This::WhyNotUsed};
        sell = {"使用", &This::UseOne, &This::WhyNotUsed};
      }
      break;
    case InventoryType::Haorenka:
      lines.tips01 = "物品等级：" + level;
      use = {"合成", &This::UseOne, &This::WhyNotMerged};
      sell.action = &This::OnFenjieSliderBtnClick;
      break;
    case InventoryType::GuBaoLingChen:
      lines.tips01 = "物品等级：" + level;
      use = {row.param1 < 1 ? "" : "合成", &This::UseOne, &This::WhyNotMerged};
      sell = {row.param2 < 1 ? "" : "分解", &This::OnFenjieSliderBtnClick, &This::WhyNotApart};
      break;
    case InventoryType::Huobanlinghun:
      use = Player().characterData.contains(row.param1)
                ? Offer{"进化", &This::UseOne}
                : Offer{"激活", &This::UseOne, &This::WhyNotJoined};
      sell.action = &This::OnLinghunshiFenjieBtnClick;
      break;
    case InventoryType::LingPo:
      use = {"升级", &This::UseOne, &This::WhyNotRaised};
      sell.action = &This::OnLingPoFenjieBtnClick;
      break;
    case InventoryType::SkillBook:
      if (const Skill* skill = Tables().skillData.Find(ValueOf(row))) {
        lines.tips01 = RealmLine("境界要求：", skill->jingjieLv);
        lines.tips02 =
            TextManager::SetColor("上限等级：", ColorMySelf::Red) + std::to_string(skill->maxLevel);
      }
      use = {"学习", &This::UseOne, &This::WhyNotLearned};
      sell.action = &This::OnSKillBooksFenJieBtnClick;
      break;
    case InventoryType::Equip:
      lines.tips01 = WearLine(row);
      lines.tips02 = LimitsLine(row);
      lines.hasPrice = true;
      use = {"解封", &This::UseOne, &This::WhyNotUnsealed};
      sell = {"出售", &This::OnSellBtnClick};
      break;
    default:
      lines.hasPrice = true;
      use = {};  // These items are used on other panels.
      if (IsMoJu(row)) {
        sell.action = &This::OnMoJuFenJie;
        break;
      }
      sell = {"出售", &This::OnSellBtnClick};
      if (ExchangeOf(row) >= 0) use = {"兑换", &This::OnDuiHuanBtnClick};
  }
  return lines;
}
