// The actions of the buttons in an item's details window, such as using or selling it.

#include <algorithm>

#include "config/character.h"
#include "config/elixir.h"
#include "config/skill.h"
#include "features/benches/benches.h"
#include "features/combat/Fights.h"
#include "features/items/PackageInventoryInfo.h"
#include "features/items/SellItemPanel.h"
#include "features/items/itemlines.h"
#include "features/items/items.h"
#include "features/palace/grounds.h"
#include "features/partners/partners.h"
#include "player/CharacterData.h"
#include "player/decompose.h"
#include "player/state/Find.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/gems.h"
#include "rules/goods.h"
#include "rules/merging.h"
#include "rules/pills.h"
#include "ui/Cost.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/WindowDialogueData.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

bool HasRoomForParts(const Inventory& row) {
  const FenJieGain gain = GetFenJieGain(row, /*times=*/1);
  return (!gain.items.empty() && Player().ComputeInventoryNum(gain.items[0].id) > 0) ||
         std::ssize(Player().daojuItemList) + 1 <= Player().inventoryNumMax;
}

PillsLeft LeftOf(const Inventory& row, const DanYaoData& pill) {
  const auto swallowed = Find(Player().listDanYaoInfo, row.id);
  return {pill, swallowed ? &*swallowed : nullptr};
}

// Returns whether this pill strengthens a skill that the player hasn't learned.
bool IsForUnknownSkill(const DanYaoData& pill) {
  constexpr uint32_t forSkill = 7;
  if (pill.type != forSkill) return false;
  const int skill = pill.proTypes.empty() ? 0 : pill.proTypes[0];
  return !Player().character01->learnedSkillList.contains(skill);
}

std::string WhyNoMedicine() {
  const auto& visit = Player().TilePlayerPosInfo;
  if (!visit.enterYiJiID) return "于遗迹中服用";
  const bool isHurt = visit.hpInfo && visit.hpInfo->hp < Player().character01->tianjiHp;
  return isHurt ? "" : "气血充盈，无需服药";
}

std::map<InfoType, ItemUse> itemUses;
std::map<InfoType, ItemHindrance> hindrances;

}  // namespace

void OnItemUse(InfoType use, ItemUse work) {
  itemUses[use] = std::move(work);
}

void HinderItemUse(InfoType use, ItemHindrance why) {
  hindrances[use] = std::move(why);
}

std::string PackageInventoryInfo::WhyNot(const Offer& offer) const {
  if (it && !isOwned) return "请通关遗迹";
  return it && offer.why ? (this->*offer.why)() : "";
}

// Returns whether such items can't be used as a whole stack. There is no rule, only this list.
bool PackageInventoryInfo::IsUsedOneByOne(const Inventory& row) {
  using enum InfoType;
  constexpr InfoType onlyOneByOne[] = {
      Level,         Mingyunshou,     ChuanSongFu,         LvBaoXiang,
      RuMengCard,    NianShouka,      TexiaoShiBaoXiang,   TeXiaoEquipDazaoTimesCard,
      ZhuanPanReset, LingShiLouTimes, DayRefreshTimesCard, YiJiRewardTimesChongZhiCard};
  return std::ranges::count(onlyOneByOne, UseOf(row)) > 0;
}

// Uses the item in the way that its kind asks for. Without `isSingleUse`, uses the whole stack.
void PackageInventoryInfo::OnUseBtnClick(bool isSingleUse) {
  if (Model().Awaits<TosUsePackageItem>()) return;
  const Inventory& row = *it->invetory;
  switch (row.InventoryType) {
    case InventoryType::Card:
    case InventoryType::Drag:
      return UseCardOrPill(isSingleUse);
    case InventoryType::Jewel:
      ShowGemMerge(row.id);
      return Hide();
    case InventoryType::LingPo:
      // In the rows of souls, this column has the shop that exchanges them for better ones.
      MyLauncher::BaseCreatorShow("TanKuangDuiHuanPanel", /*shop=*/row.lianhuaValue);
      return Hide();
    case InventoryType::Haorenka:
    case InventoryType::GuBaoLingChen:
      return Compose();
    case InventoryType::SkillBook:
      OnSkillUseBtnClick();
      return Hide();
    case InventoryType::Huobanlinghun:
      return ActivatePartner();
    case InventoryType::Equip:
      if (it->fengYinFlag == Seal::Closed) return Unseal();
      [[fallthrough]];
    default:
      return MessageManger::Show("该物品无法使用");
  }
}

// Uses one card or pill, or the whole stack.
void PackageInventoryInfo::UseCardOrPill(bool isSingleUse) {
  if (DoSpecialUse()) return;
  const Inventory& row = *it->invetory;
  const InfoType use = UseOf(row);
  if (row.InventoryType == InventoryType::Card && use == InfoType::None)
    return MessageManger::Show("该物品无法使用");
  if (IsPill(row)) return UsePills(isSingleUse ? 1 : it->count);
  if (!isSingleUse) return UseStack();
  if (use == InfoType::ChuanSongFu) {  // a charm that takes the player to another map
    if (!Fights::CheckCurrentFight(CombatManner::ChuansongMap)) return;
    Model().CTosChangeChuanSongMap(ValueOf(row));
    return Hide();
  }
  Model().CTosUsePackageItem(*it, /*count=*/1);
}

// Uses all items of the stack, or as many as are allowed at once.
void PackageInventoryInfo::UseStack() {
  const Inventory& row = *it->invetory;
  if (IsUsedOneByOne(row)) return MessageManger::Show(row.name + "无法批量使用");
  const InfoType use = UseOf(row);
  // Of treasure maps and additional fights, only ten are used at once.
  constexpr int mostLimitedAtOnce = 10;
  const bool isLimited = use == InfoType::Cangbaotu || use == InfoType::YeWaiTimesAdd;
  Model().CTosUsePackageItem(*it, isLimited ? std::min(it->count, mostLimitedAtOnce) : it->count);
}

// Runs the item's own action, if any. Returns false if the server must still use up the item.
bool PackageInventoryInfo::DoSpecialUse() {
  const Inventory& row = *it->invetory;
  const auto own = itemUses.find(UseOf(row));
  const ItemUsed used = own == itemUses.end() ? ItemUsed::Ask : own->second(it);
  if (used == ItemUsed::Done) Hide();
  return used != ItemUsed::Ask;
}

// Registers what certain items do when the player uses them, and the reasons why he can't use them.
void AddItemUses() {
  for (const InfoType chest : {InfoType::Cangbaotu, InfoType::LvBaoXiang})
    HinderItemUse(chest, [](const auto&) {
      const bool isFull = std::ssize(Player().inventoryItemlist) >= Player().inventoryNumMax;
      return isFull ? "背包已满，无法使用！" : "";
    });
  HinderItemUse(InfoType::JinqianZanzhuLibao, [](const auto&) {
    constexpr int leastLevel = 76;
    return Player().character01->lv >= leastLevel ? "" : "等级不足，无法开启";
  });
  HinderItemUse(InfoType::XianDaoShu,
                [](const auto&) { return Player().xiandaoshu ? "此术早已学会" : ""; });
  HinderItemUse(InfoType::FenShenShu,
                [](const auto&) { return Player().fenshenshu ? "此术早已学会" : ""; });
  HinderItemUse(InfoType::ChuanSongFu, [](const auto&) {
    return Player().chuansongMapID == 0 ? "" : "请先离开当前的传送地图";
  });
  HinderItemUse(InfoType::Level, [](const auto&) {
    return Tables().upGradeData.Find(Player().character01->lv + 1) ? "" : "等级已达上限";
  });
  HinderItemUse(InfoType::DaoChangGaiMingCard, [](const auto&) {
    if (Player().XianJieStep < 1) return "成仙后方可使用";
    return Grounds::HaveName() ? "" : "请先回道场领受赐名";
  });
  OnItemUse(InfoType::DaoChangGaiMingCard, [](const auto&) {
    MyLauncher::BaseCreatorShow("FaZhiPanel", "daochanggaiming");
    MyLauncher::HideUi("PackageInventoryInfo");
    return ItemUsed::Ask;  // The server takes the card once the player has entered a name.
  });
}

std::string PackageInventoryInfo::WhyNoUse() const {
  if (it->invetory->InventoryType == InventoryType::Drag) return WhyNoMedicine();
  const auto hindrance = hindrances.find(UseOf(*it->invetory));
  return hindrance == hindrances.end() ? "" : hindrance->second(*it->invetory);
}

// Returns why the player can't take this pill, or an empty text.
std::string PackageInventoryInfo::WhyNoSwallowing() const {
  if (!it) return "";
  const DanYaoData* pill = PillOf(*it->invetory);
  if (!pill) return "该物品无法使用";
  if (Player().jingjieLevel < it->invetory->jingJieLv) return "境界不足";
  const PillsLeft left = LeftOf(*it->invetory, *pill);
  if (left.ever < 1) return fmt::format("{}只能服用{}枚", pill->name, pill->nums);
  if (left.thisWeek < 1) return fmt::format("每周只能服用{}粒", pill->weekNums);
  return IsForUnknownSkill(*pill) ? "尚未学习过该技能" : "";
}

// Takes so many pills, or as many as the player still may.
void PackageInventoryInfo::UsePills(int count) {
  const PillsLeft left = LeftOf(*it->invetory, *PillOf(*it->invetory));
  Model().CTosUsePackageItem(*it, std::min({count, left.ever, left.thisWeek}));
}

std::string PackageInventoryInfo::WhyNoMerging() const {
  const Inventory& row = *it->invetory;
  if (!Tables().inventory.Find(row.param1)) return "已达到最大等级，无法合成";
  return Player().ComputeInventoryNum(row.id) < MergingOf(row).count ? "合成数量低于不满足最低消耗"
                                                                     : "";
}

// Asks how often to merge items of this kind into a better one.
void PackageInventoryInfo::Compose() {
  const Inventory& row = *it->invetory;
  const char* title = row.InventoryType == InventoryType::Haorenka ? "好人卡合成" : "灵尘合成";
  MyLauncher::BaseCreatorShow(
      "WindowDiloagueSlider",
      WindowDialogueData{title, "请滑动进度条，选择合成次数。", "合成", Composing(row)});
  Hide();
}

std::string PackageInventoryInfo::WhyNoUpgrade() const {
  return it->invetory->lv >= Gems::topLevel ? "已达到最高品阶，无法升级" : "";
}

// Returns why the player can't learn from this skill book here, or an empty text.
std::string PackageInventoryInfo::WhyNoLearning() const {
  const Inventory& row = *it->invetory;
  if (IsOwnedAlready(row)) return "该技能已经学习过！";
  const InfoType use = UseOf(row);
  if (use == InfoType::JinShenSkillBook || use == InfoType::FaShenSkillBook ||
      use == InfoType::TongYongSkillBook)
    return "该技能书无法学习";  // these are used on other pages
  const Skill* art = Tables().skillData.Find(ValueOf(row));
  return art && Player().jingjieLevel < art->jingjieLv ? "境界不足" : "";
}

void PackageInventoryInfo::OnSkillUseBtnClick() {
  Model().CTosSkillBookLearn(ArtOp::LearnFromBook, Player().character01->index, it->index, {0});
}

std::string PackageInventoryInfo::WhyNoActivation() const {
  const CharacterLocalInfo* hero = Tables().characterLocalInfo.Find(it->invetory->param1);
  return hero ? Cost().Items(hero->inventoryIDs, hero->inventoryNum).Lack("{}不足，无法激活") : "";
}

// With a partner's soul, he joins the player, or evolves if he has joined already.
void PackageInventoryInfo::ActivatePartner() {
  const int hero = it->invetory->param1;
  const auto partner = Find(Player().characterData, hero);
  if (!partner) return AskToJoin(hero);
  Hide();
  ShowPartnerGrowth(partner, GrowthTab::Evolution);
}

std::string PackageInventoryInfo::WhyNoUnsealing() const {
  return Player().GetIsSatisfyNumber(Goods::unsealingStone) < 1 ? "解封石数量不足" : "";
}

void PackageInventoryInfo::Unseal() {
  SureDialoguePanel::Show("装备解封", "是否愿意花费一颗解封石,解封装备", "jiefeng", {.it = it});
  Hide();
}

void PackageInventoryInfo::OnDuiHuanBtnClick() {
  const int shop = ExchangeOf(*it->invetory);
  if (shop <= 0 || !Tables().shopData.Find(shop)) return MessageManger::Show("尚未配置兑换商店！");
  MyLauncher::BaseCreatorShow("TanKuangDuiHuanPanel", shop);
}

// Sells the item. Only common herbs are sold without a question.
void PackageInventoryInfo::OnSellBtnClick() {
  const Inventory& row = *it->invetory;
  if (row.InventoryType == InventoryType::SkillBook) return MessageManger::Show("技能书不可出售！");
  const bool isCommonHerb =
      row.InventoryType == InventoryType::Herbs && UseOf(row) != InfoType::YuanMo;
  if (isCommonHerb)
    SellItemPanel::Sell(it);
  else  // The player must first type that he wants to sell it.
    SureDealPanel::Show("chushou", {&Model(), [sold = it] { SellItemPanel::Sell(sold); }});
  Hide();
}

// Returns why the player can't take this item apart, or an empty text.
std::string PackageInventoryInfo::WhyNoTakingApart() const {
  const Inventory& row = *it->invetory;
  if (GetFenJieGain(row, /*times=*/1).items.empty()) {
    using enum InventoryType;
    constexpr InventoryType withLevels[] = {Jewel, Haorenka, GuBaoLingChen, LingPo};
    const bool hasLevels = std::ranges::count(withLevels, row.InventoryType) > 0;
    return hasLevels ? "已经是最低等级，无法分解" : "该道具无法分解";
  }
  const int needed = GetFenJieCost(row);
  // The player has at least one, because this window is about it.
  const bool hasEnough = needed <= 1 || Player().ComputeInventoryNum(row.id) >= needed;
  return hasEnough ? "" : fmt::format("{}枚方可分解", needed);
}

void PackageInventoryInfo::OnFenjieBtnClick() {
  Model().CTosItemFenJie(it->invetory->id, 1);
}

// Asks how many items of this kind to take apart.
void PackageInventoryInfo::OnFenjieSliderBtnClick() {
  const Inventory& row = *it->invetory;
  const char* title = row.InventoryType == InventoryType::Haorenka ? "分解好人卡" : "分解灵尘";
  MyLauncher::BaseCreatorShow(
      "WindowDiloagueSlider",
      WindowDialogueData{title, "请滑动进度条，选择分解次数。", "分解", Decomposing(row)});
  Hide();
}

void PackageInventoryInfo::AskFenJie(const std::string& title, const std::string& text,
                                     const std::string& methodName) {
  SureDialoguePanel::Show(title, text, methodName, {.it = it});
  Hide();
}

// Asks whether to take a partner's souls apart. Only its name says that a partner is a goddess.
void PackageInventoryInfo::OnLinghunshiFenjieBtnClick() {
  const std::string& name = it->invetory->name;
  if (name.starts_with("女神·")) {
    MessageManger::Show("女神无法分解！");
    return Hide();
  }
  const int souls = GetFenJieCost(*it->invetory);
  AskFenJie("分解灵魂石", fmt::format("确定分解 {}x{} 吗？分解后将会变成一堆材料，再也找不回了哦！",
                                      name, souls));
}

void PackageInventoryInfo::OnLingPoFenjieBtnClick() {
  AskFenJie("分解灵魄",
            fmt::format("确定分解 {} 吗？分解后将会返回兑换材料！", it->invetory->name));
}

void PackageInventoryInfo::OnSKillBooksFenJieBtnClick() {
  const Inventory* page = Tables().inventory.Find(Goods::crystalShard);
  AskFenJie("分解神通", fmt::format("确定分解 {} 吗？分解后将获得{}{}", it->invetory->name,
                                    page ? page->name : "", it->invetory->param1));
}

void PackageInventoryInfo::OnMoJuFenJie() {
  if (!HasRoomForParts(*it->invetory)) return MessageManger::Show("背包格子不足");
  Model().CTosItemFenJie(it->invetory->id, 1);
}

void PackageInventoryInfo::OnElixir() {
  const Inventory& row = *it->invetory;
  if (!HasRoomForParts(row)) return MessageManger::Show("背包格子不足");
  AskFenJie("丹药分解", fmt::format("是否确认分解{}，你将会获得{}颗丹灵", row.name, row.param1),
            "FenJieDanYao");
}
