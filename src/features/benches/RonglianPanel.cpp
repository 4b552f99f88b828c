#include <algorithm>
#include <ranges>

#include "config/itemnames.h"
#include "config/shop.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/benches/DazaoItemUI.h"
#include "features/benches/benches.h"
#include "features/benches/smelting.h"
#include "features/guide/YinDaoManager.h"
#include "player/CharacterData.h"
#include "player/OfRole.h"
#include "player/outgrown.h"
#include "player/state/Find.h"
#include "player/textparts.h"
#include "protocol/arts.h"
#include "protocol/dungeon.h"
#include "protocol/gearwork.h"
#include "protocol/welfare.h"
#include "rules/attackrange.h"
#include "rules/enhancing.h"
#include "rules/quality.h"
#include "rules/smelting.h"
#include "rules/stones.h"
#include "ui/Cost.h"
#include "ui/PagesAbove.h"
#include "ui/Rows.h"
#include "ui/SetAllActive.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/unwatched.h"

using namespace GameServerMessage;

namespace {

constexpr size_t slots = 6;

std::string WhyNothingToSmelt() {
  const bool hasRed = std::ranges::any_of(
      Player().inventoryItemlist, [](const auto& entry) { return IsToTakeApart(*entry.second); });
  return hasRed ? "没有可熔炼的装备，红色的可去背包分解"
                : "没有可熔炼的装备，淬炼过的可先传承或归元";
}

OfRole<TocEquipRongLian> lastSmelting;

// A slot of the furnace with equipment to smelt. A tap takes the equipment out again.
class RonglianEquipBtn final : public Component {
 public:
  void SetInventoryItem(const Shared<InventoryItem>& piece) {
    piece ? icon.Show(*piece) : icon.Clear("剑");
    labelText.SetText(piece
                          ? TextManager::SetQualityColor(fmt::format("Lv.{}", piece->invetory->lv),
                                                         piece->invetory->quality)
                          : "");
  }

 private:
  ItemIcon icon{this, "icon"};
  Label labelText{this, "Text"};
};

// Returns a line with the basic attributes that all pieces of this kind have.
std::string PropertyText(const Inventory& row) {
  std::string text = "基础属性：";
  if (row.proTypes.empty()) return text + "无\n";
  if (HasAttackRange(row)) {
    const int highest = row.proNums[0], lowest = row.proNums[1];
    return text + fmt::format("攻击 {}-{}\n", lowest, highest);
  }
  for (size_t i = 0; i < row.proTypes.size() && i < row.proNums.size(); ++i)
    text += fmt::format("{} {}\n", ToolManager::BattleProToString(row.proTypes[i]), row.proNums[i]);
  return text;
}

// Returns a text with the random attributes of this piece.
std::string ExtraText(const InventoryItem& it) {
  std::string text;
  for (size_t i = 0; i < it.extraProIDs.size() && i < it.extraProValues.size(); ++i) {
    const PassiveSkillData* row = Tables().passiveSkillData.Find(it.extraProIDs[i]);
    if (!row) continue;
    const std::string value = itemtext::Value(it.extraProValues[i], row->units);
    text += TextManager::SetQualityColor(fmt::format("{}+{}\n", row->desc, value),
                                         it.invetory->quality);
  }
  if (text.empty()) text = TextManager::SetQualityColor("无\n", Quality::White);
  return "附加属性：" + text;
}

// The furnace takes equipment that was never improved (IsSpare). It also takes enhanced pieces and
// those with gems, if the hero wears something better (IsOutgrown).
bool IsForFurnace(const InventoryItem& it) {
  return IsSpare(it) || IsOutgrown(it);
}

// Returns a text that names the pieces which the player may want to keep, or "" if there are none.
std::string WarningBefore(const std::vector<Shared<InventoryItem>>& smelted) {
  std::vector<std::string> outgrown, better;
  for (const auto& it : smelted) {
    const std::string level = it->strengthLevel >= 1 ? fmt::format("+{}", it->strengthLevel) : "";
    // The furnace takes improved pieces (not IsSpare) only if the hero has outgrown them.
    if (!IsSpare(*it)) outgrown.push_back(it->invetory->name + level);
    if (IsBetterThanWorn(*it)) better.push_back(it->invetory->name);
  }
  std::string text;
  if (!outgrown.empty())
    text += fmt::format("{}是换下的旧装备，淬炼石与宝石会如数返还，金钱不退。",
                        fmt::join(outgrown, "、"));
  if (!better.empty())
    text += fmt::format("{}比自己或道侣所穿的评分更高。", fmt::join(better, "、"));
  return text;
}

// Locks a button for half a second, so that a double tap doesn't smelt or pay twice.
void LockBriefly(const Button& key) {
  auto* area = key.Object().Get<TouchArea>();
  area->isLocked = true;
  After(0.5f, {area, [area] { area->isLocked = false; }});
}

// The panel of the furnace, which smelts old equipment and forges new equipment.
class RonglianPanel final : public SinglePanel<RonglianPanel> {
 public:
  void Show() override {
    ChooseEquip();
    Panel::Show();
  }
  void UpdateShow() override;
  void Choose(Furnace view) {
    tabs.Choose(static_cast<int>(view));
    OnTab();
  }

 private:
  void OnCreate() override;
  void OnTab() {
    ChooseEquip();
    UpdateShow();
  }
  void ChooseEquip();
  void OnRemoveEquip(int slot) {
    if (static_cast<size_t>(slot) >= itList_choose.size()) return;
    itList_choose.erase(itList_choose.begin() + slot);
    UpdateShow();
  }
  void ShowSmelting();
  std::vector<Shared<InventoryItem>> PiecesToSmelt() const;
  void OnLianhuaBtnClick();
  void DazaoPanelUpdateShow();
  void ShowOffer(const InventoryItem& offer);
  std::string WhyNoForging() const;
  void OnShuaXinBtnClick();
  void OnDaZaoEquipBtnClick() {
    if (Player().dazaoEquipItemList.empty() || Model().Awaits<TosDaZao>()) return;
    if (Model().Awaits<TosRefreshDaZao>()) return MessageManger::Show("请稍候……");
    Model().CTosDaZao().Then({this, [this] { LockBriefly(dazaoEquipBtn); }});
  }
  void ShowOffers();

  Choice tabs{
      this,
      {{"menu/lianHuaMenuBtn", "熔炼"}, {"menu/dazaoBtn", "打造"}, {"menu/daidingBtn", "八卦炉"}},
      &RonglianPanel::OnTab};
  Label numText{this, "lianhuaValue/NumText"};

  Group panel_lianhua{this, "lianhuaPanel"};
  Label hint{this, "lianhuaPanel/hint"};
  Rows<RonglianEquipBtn> ronglianEquipBtnList{this, "lianhuaPanel/list",
                                              &RonglianPanel::OnRemoveEquip};
  Button lianhuaBtn{this, "lianhuaPanel/lianhuaBtn", &RonglianPanel::OnLianhuaBtnClick, "熔炼",
                    [this] { return itList_choose.empty() ? WhyNothingToSmelt() : ""; }};

  Group panel_dazao{this, "dazaoPanel"};
  ItemIcon offerIcon{this, "dazaoPanel/EquipBtn/icon"};
  Label nameText{this, "dazaoPanel/EquipBtn/nameText"};
  Label buweiText{this, "dazaoPanel/EquipBtn/buweiText"};
  Label offerText{this, "dazaoPanel/texts/baseText"};
  Label costText{this, "dazaoPanel/costText"};
  Button dazaoEquipBtn{this, "dazaoPanel/keys/dazaoBtn", &RonglianPanel::OnDaZaoEquipBtnClick,
                       "打造", &RonglianPanel::WhyNoForging};
  Button shuaxinBtn{this, "dazaoPanel/keys/shuaxinBtn", &RonglianPanel::OnShuaXinBtnClick, "刷新",
                    [] {
                      return Player().dazaoFreeShuaxinTimes > 0
                                 ? ""
                                 : Cost().Diamond(Smelting::priceOfOther).Lack("{}不足，无法刷新");
                    }};
  Label shuaxinCostText{this, "dazaoPanel/shuaxinCostText"};

  Rows<DazaoItemUI> bagualu{this, "ScrollViewBagualuPanel"};

  std::vector<int64_t> itList_choose;
};

void RonglianPanel::OnCreate() {
  UpdateOn(
      {PlayerChange::Bag, PlayerChange::Title, VQPROPTYPE_LIANHUAVALUE, VQPROPTYPE_FREEDAZAOTIMES});
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::RongLian, lianhuaBtn,
                               {this, &RonglianPanel::OnLianhuaBtnClick});
}

// The tabs are for smelting, for forging the piece that the server offers, and for other offers.
void RonglianPanel::UpdateShow() {
  const auto view = static_cast<Furnace>(tabs.Chosen());
  panel_lianhua.SetActive(view == Furnace::Smelt);
  panel_dazao.SetActive(view == Furnace::Forge);
  bagualu.SetActive(view == Furnace::List);
  numText.SetText("炼化值：{}", Player().lianhuaValue);
  if (view == Furnace::Smelt) ShowSmelting();
  if (view == Furnace::Forge) DazaoPanelUpdateShow();
  if (view == Furnace::List) ShowOffers();
}

// Fills the furnace with the least valuable equipment that can be smelted. Equipment that somebody
// should rather wear is only taken if there is nothing else.
void RonglianPanel::ChooseEquip() {
  std::vector<Shared<InventoryItem>> useless, useful;
  for (const auto& [index, it] : Player().inventoryItemlist) {
    if (!IsForFurnace(*it)) continue;
    std::vector<Shared<InventoryItem>>& kind = IsBetterThanWorn(*it) ? useful : useless;
    kind.push_back(it);
  }
  std::vector<Shared<InventoryItem>>& pieces = useless.empty() ? useful : useless;
  // Pieces that have never been improved come first. A higher orderIndex means a better piece.
  std::ranges::stable_sort(pieces, {}, [](const Shared<InventoryItem>& it) {
    return std::pair(!IsSpare(*it), it->invetory->orderIndex);
  });
  itList_choose.clear();
  for (const auto& it : pieces | std::views::take(slots)) itList_choose.push_back(it->index);
}

// Shows the equipment that lies in the furnace and will be smelted.
void RonglianPanel::ShowSmelting() {
  const PlayerBags::Bag& bag = Player().inventoryItemlist;
  const auto isGone = [&](int64_t index) { return !bag.contains(index); };
  // Refills the furnace after smelting. If the player has emptied it by hand, it stays empty.
  if (std::erase_if(itList_choose, isGone) > 0 && itList_choose.empty()) ChooseEquip();
  std::vector<Shared<InventoryItem>> shown(slots);
  for (size_t i = 0; i < itList_choose.size(); ++i) shown[i] = bag.at(itList_choose[i]);
  ronglianEquipBtnList.Fill(shown, &RonglianEquipBtn::SetInventoryItem);
  hint.SetText(itList_choose.empty() ? WhyNothingToSmelt()
                                     : "炉中自取背包里最次的六件，点一下便可取出");
}

// Returns the equipment in the furnace. Leaves out pieces that were improved since, with a toast.
std::vector<Shared<InventoryItem>> RonglianPanel::PiecesToSmelt() const {
  std::vector<Shared<InventoryItem>> pieces;
  for (const int64_t index : itList_choose) {
    const auto it = Find(Player().inventoryItemlist, index);
    if (it && IsForFurnace(*it))
      pieces.push_back(it);
    else if (it)
      MessageManger::Show("淬炼过的装备无法炼化！");
  }
  return pieces;
}

// Smelts what is in the furnace. If the player may want to keep some of it, asks him first.
void RonglianPanel::OnLianhuaBtnClick() {
  if (Model().Awaits<TosEquipRongLian>()) return;
  const std::vector<Shared<InventoryItem>> pieces = PiecesToSmelt();
  if (pieces.empty()) return MessageManger::Show(WhyNothingToSmelt());
  std::vector<int64_t> indexes;
  for (const auto& it : pieces) indexes.push_back(it->index);
  const auto smelt = [this, indexes] {
    Model().CTosEquipRongLian(indexes).Then({this, [this] { LockBriefly(lianhuaBtn); }});
  };
  const std::string warning = WarningBefore(pieces);
  if (warning.empty()) return smelt();
  SureDialoguePanel::Show("熔炼", warning + "是否一同熔炼？", {this, smelt});
}

// Shows the equipment that the server offers to forge. Without an offer, asks the server for one.
void RonglianPanel::DazaoPanelUpdateShow() {
  const bool isOffered = !Player().dazaoEquipItemList.empty();
  SetAllActive({&offerText, &costText, &dazaoEquipBtn, &shuaxinBtn, &shuaxinCostText}, isOffered);
  if (isOffered) return ShowOffer(*Player().dazaoEquipItemList[0]);
  offerIcon.Clear("剑");
  nameText.SetText("");
  buweiText.SetText("");
  // Another offer may cost spirit stones. So the panel doesn't request one while it still awaits a
  // reply, nor during a reconnect (bDaunWangChongLian).
  if (!Model().Awaits<TosRefreshDaZao>() && !Model().bDaunWangChongLian) Model().CTosRefreshDaZao();
}

// Shows the equipment that the player can forge, its price, and what another offer costs.
void RonglianPanel::ShowOffer(const InventoryItem& offer) {
  const Inventory& row = *offer.invetory;
  offerIcon.Show(offer);
  nameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  buweiText.SetText("Lv{}　{}", row.lv, row.equipTypeName);
  const auto orRed = [](int value, const char* none) {
    return value < 1 ? TextManager::SetRedColor(none) : std::to_string(value);
  };
  // The score (评分) is always shown as unknown, because it isn't computed for offers.
  offerText.SetText("初始装备评分：未知\n强化上限：{}\n宝石孔数：{}\n{}{}\n描述：{}",
                    orRed(offer.strengthMax, "无法强化"), orRed(offer.holes, "不可镶嵌"),
                    PropertyText(row), ExtraText(offer), row.des);
  costText.SetText("消耗{}熔炼值可打造该装备", Smelting::PriceOf(row.quality));
  const int free = Player().dazaoFreeShuaxinTimes;
  shuaxinCostText.SetText(free > 0 ? fmt::format("可免费刷新{}次", free)
                                   : fmt::format("刷新消耗：灵石x{}", Smelting::priceOfOther));
}

// Asks the server to offer another piece for forging. If the player would lose a red piece and pay
// for that, he must confirm first. Then the action "shuaxinequ" sends the same request.
void RonglianPanel::OnShuaXinBtnClick() {
  if (Model().Awaits<TosRefreshDaZao>()) return;
  // After forging, the server offers a new piece. The player must see it first, as it may be red.
  if (Model().Awaits<TosDaZao>()) return MessageManger::Show("请稍候……");
  const auto& offers = Player().dazaoEquipItemList;
  const bool isRed = !offers.empty() && offers[0]->invetory->quality >= Quality::Red;
  if (isRed && Player().dazaoFreeShuaxinTimes < 1)
    return SureDialoguePanel::Show("刷新装备", "发现红色装备，是否刷新？", "shuaxinequ");
  Model().CTosRefreshDaZao().Then({this, [this] { LockBriefly(shuaxinBtn); }});
}

std::string RonglianPanel::WhyNoForging() const {
  const auto& offers = Player().dazaoEquipItemList;
  if (!offers.empty() && Player().lianhuaValue < Smelting::PriceOf(offers[0]->invetory->quality))
    return "炼化值不足，无法打造";
  const bool isFull = std::ssize(Player().inventoryItemlist) >= Player().inventoryNumMax;
  return isFull ? "背包已满，请先清理背包" : "";
}

// Lists what the player can forge. The rows come from the table of the shops, except for the first
// one (nullptr), which is a random piece of equipment from the dungeons.
void RonglianPanel::ShowOffers() {
  constexpr int firstOffer = 8001, lastOffer = 8024;
  std::vector<const ShopItemData*> offers{nullptr};
  for (const auto [id, row] : Tables().shopItemData)
    if (id >= firstOffer && id <= lastOffer) offers.push_back(row);
  bagualu.Fill(offers, [](DazaoItemUI& cell, const ShopItemData* offer) {
    if (offer)
      cell.SetItemData(offer);
    else
      cell.SetDungeonPiece();
  });
}

// Returns whether `it` is better for this character than what he wears, and the best in the bag.
bool IsBestFor(CharacterData& wearer, const InventoryItem& it) {
  const EquipType place = it.invetory->EquipType;
  const auto fits = [&](const InventoryItem& piece) {
    return piece.invetory->EquipType == place && piece.fengYinFlag != Seal::Closed &&
           piece.CheckCanEquipByJob(&wearer);
  };
  // Partners wear only a weapon and clothes.
  const bool isHero = &wearer == Player().character01.get();
  const bool hasPlace = isHero || place == EquipType::Weapon || place == EquipType::Cloth;
  const Shared<InventoryItem>* worn = hasPlace ? wearer.SlotOf(place) : nullptr;
  const int power = it.ComputePower();
  if (!worn || !fits(it)) return false;
  if (*worn && power <= (*worn)->ComputePower()) return false;
  return std::ranges::none_of(Player().inventoryItemlist, [&](const auto& entry) {
    return fits(*entry.second) && entry.second->ComputePower() > power;
  });
}

// Returns whether the player's hero has outgrown `it`, because he wears a stronger piece.
bool IsOutgrownByHero(const InventoryItem& it) {
  const Shared<InventoryItem>* worn = Player().character01->SlotOf(it.invetory->EquipType);
  return worn && *worn && IsOutgrown(it, **worn);
}

// Forges a random piece of equipment from the dungeons, after the player has confirmed. Returns
// false, which keeps the dialog open, so that he can forge another piece with one more tap.
bool ForgeDungeonPiece() {
  if (const std::string why = DazaoItemUI::WhyNoDungeonPiece(); !why.empty()) return Refuse(why);
  Model().CTosDaZaoFuBenEquip();
  return false;
}

}  // namespace

bool IsSpare(const InventoryItem& it) {
  const Inventory& row = *it.invetory;
  return row.InventoryType == InventoryType::Equip && row.quality <= Smelting::bestToSmelt &&
         !row.noRongLian && !it.isSuoding && it.specialSkillLv <= 0 && it.strengthLevel <= 0 &&
         it.chongzhuTimes <= 0 && it.xueJiFlag < 1 && it.fengYinSkillIDs.empty() &&
         !IsAnySet(it.holeIDs);
}

bool IsOutgrown(const InventoryItem& it) {
  return it.invetory->quality <= Smelting::bestToSmelt && !it.invetory->noRongLian &&
         IsOutgrownByHero(it);
}

bool IsBetterThanWorn(const InventoryItem& it) {
  return std::ranges::any_of(Player().characterData,
                             [&](const auto& member) { return IsBestFor(*member.second, it); });
}

// Returns whether the player surely doesn't need this piece of red equipment any more.
bool IsToTakeApart(const InventoryItem& it) {
  if (it.invetory->quality < Quality::Red) return false;
  if (it.isSuoding || it.invetory->noFenJie || it.fengYinFlag == Seal::Closed) return false;
  // A single reforging doesn't count as an improvement.
  const bool isImproved = it.chongzhuTimes > 1 || it.specialSkillLv > 0 || it.xueJiFlag > 0 ||
                          !it.fengYinSkillIDs.empty() || IsAnySet(it.holeIDs);
  if (isImproved || IsBetterThanWorn(it)) return false;
  // Only equipment with the full enhancement limit can be reforged. So the player keeps such a
  // piece, even a weak one, until his hero wears a stronger one.
  const bool canBeReforged = it.strengthMax >= fullEnhancementCap;
  return !canBeReforged || IsOutgrownByHero(it);
}

const TocEquipRongLian& LastSmelting() {
  return *lastSmelting;
}

void ShowFurnace(Furnace view) {
  PagesAbove::Open("RonglianPanel", "炼器");
  RonglianPanel::Instance().Choose(view);
}

void RegisterRonglian() {
  MyLauncher::Add<RonglianPanel>("RonglianPanel", "炼器");
  // Instead of the red equipment that he could forge, the player wants another offer.
  SureDialoguePanel::AddAction("shuaxinequ", [] { Model().CTosRefreshDaZao(); });
  SureDialoguePanel::AddAction("fubenEquipDazao", ForgeDungeonPiece);
}

// Each smelted piece gives the player smelting value, or with some luck a red piece. Toasts tell
// him that, unless his servant has smelted the equipment: the servant's panel shows the results.
void LogicModel::STocEquipRongLian(const TocEquipRongLian& reply) {
  *lastSmelting = reply;
  if (SpiritServant::AtWork()) return;
  int64_t value = 0;
  for (const EquipRongLianResult& result : reply.results) {
    if (!result.bResult) continue;
    if (result.newEquipIndex.empty())
      value += result.lianhuaValue;
    else
      // In spite of its name, this field contains the id of the red piece.
      MessageManger::Show(fmt::format("获得 {}x1", ItemName(result.newEquipIndex[0])));
  }
  if (value > 0) MessageManger::Show(fmt::format("炼化值 +{}", value));
  for (const ItemInfo& stone : reply.RongLianBaoShis)
    MessageManger::Show(fmt::format("分解返还 获得 {}x{}", ItemName(stone.id), stone.count));
}

void LogicModel::STocRefreshDaZao(const TocRefreshDaZao& reply) {
  auto& offers = PlayerInfoForSocket::_instance->dazaoEquipItemList;
  offers.clear();
  if (reply.dazaoEquip) offers.push_back(InventoryItem::From(*reply.dazaoEquip));
  if (RonglianPanel::_instance && RonglianPanel::_instance->IsShown())
    RonglianPanel::_instance->UpdateShow();
}

void LogicModel::STocDaZao(const TocDaZao& reply) {
  if (reply.bSuccess)
    MessageManger::Show(fmt::format("打造成功，获得 {}x1", ItemName(reply.equipConfigID)));
}

void LogicModel::STocDaZaoFuBenEquip(const TocDaZaoFuBenEquip& reply) {
  MessageManger::Show(fmt::format("获得 {}x1", ItemName(reply.configID)));
}
