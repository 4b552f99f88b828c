#include "config/counted.h"
#include "config/item.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/treasures/ancient.h"
#include "features/treasures/treasures.h"
#include "player/itemtexts.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "ui/Anvil.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/ItemIcon.h"
#include "ui/ItemRows.h"
#include "ui/MyLauncher.h"
#include "ui/MyUiManger.h"
#include "ui/screen.h"

using GameServerMessage::GubaoInfo;

namespace {

// Base class of the panels where the player improves an ancient treasure (gubao).
class AncientBench : public BaseUI {
 public:
  void ShowTreasure(int id) {
    gubaoID = id;
    Show();
  }

 protected:
  void OnCreate() override {
    UpdateOn({PlayerChange::Bag, PlayerChange::Treasures, PlayerChange::Title});
  }
  void OnUpdateShow(Any, Args) final {
    if (!HasTreasure()) return BaseUI::Hide();
    const AncientTreasure treasure(gubaoID);
    icon.SetItem(treasure.row.name, treasure.row.quality);
    nameText.SetText(treasure.Name());
    anvil->SetWork("古宝");
    anvil->Lay(treasure.row.name, treasure.row.quality);
    Draw(treasure);
  }
  virtual void Draw(const AncientTreasure& treasure) = 0;
  bool HasTreasure() const { return Tables().guBaoDatas.Find(gubaoID); }
  void Ask(GubaoOp::GubaoOpType kind, int param = 0) const {
    Model().CTosGubaoOp(gubaoID, kind, param).ShowMask();
  }

  int gubaoID = 0;

 private:
  ItemIcon icon{this, "head/icon"};
  Label nameText{this, "head/nameText"};
  Nested<Anvil> anvil{this, "forge"};
};

class GubaoShengjiPanel final : public AncientBench {
 private:
  static int Cap() { return Ancient::LastLevelIn(Player().jingjieLevel); }
  static std::string NextRealm() {
    return ToolManager::GetBigJingJieStr(Player().jingjieLevel + realmsOfOneName);
  }
  std::string WhyNoLevel() const;
  void Draw(const AncientTreasure& treasure) override;
  void OnYiJian();

  Label lvText{this, "texts/lvText"};
  Label jingjieText{this, "texts/jingjieText"};
  Label itemText{this, "cost/itemText"};
  Label coinText{this, "cost/coinText"};
  Button shengjiBtn{this, "main/shengjiBtn", [this] { Ask(GubaoOp::LevelUp); }, "升级",
                    &GubaoShengjiPanel::WhyNoLevel};
  Button yijianBtn{this, "main/yijianBtn", &GubaoShengjiPanel::OnYiJian, "一键升级",
                   &GubaoShengjiPanel::WhyNoLevel};
};

// Returns why the treasure can't rise by a level, or "". The player's realm limits its level.
std::string GubaoShengjiPanel::WhyNoLevel() const {
  if (!HasTreasure()) return "";  // the panel isn't open yet
  const int level = AncientTreasure(gubaoID).info.lv;
  if (level < Cap()) {
    const GubaoUpgradeData* row = Tables().gubaoUpgrades.Find(level);
    return row ? Cost().Item(row->costID, row->exp).Coin(row->coin).Lack() : "";
  }
  const std::string realm = NextRealm();
  return realm.empty() ? "古宝已达到最高等级" : fmt::format("境界达到{}，方可继续升级", realm);
}

// Asks whether to add all levels that the player can pay for. If there is none, the key is locked.
void GubaoShengjiPanel::OnYiJian() {
  constexpr int allLevels = 1;
  int level = AncientTreasure(gubaoID).info.lv;
  int64_t coins = 0;
  std::map<int, int64_t> items;  // how many of each item these levels cost together
  while (level < Cap()) {
    const GubaoUpgradeData* next = Tables().gubaoUpgrades.Find(level);
    if (!next || coins + next->coin > Player().coin) break;
    int64_t& itemsNeeded = items[next->costID];
    if (itemsNeeded + next->exp > Player().ComputeInventoryNum(next->costID)) break;
    coins += next->coin;
    itemsNeeded += next->exp;  // one item for each point of experience
    ++level;
  }
  Cost price;
  for (const auto& [id, count] : items)
    if (count) price.Item(id, count);
  price.Coin(coins);
  price.Ask("一键升级", fmt::format("升到{}级", level),
            {this, [this] { Ask(GubaoOp::LevelUp, /*param=*/allLevels); }});
}

// Shows the treasure's level, and how many items and coins the next one costs.
void GubaoShengjiPanel::Draw(const AncientTreasure& treasure) {
  lvText.SetText("古宝等级：{}/{}", treasure.info.lv, Cap());
  jingjieText.SetText("（境界达到{}解锁下一等级上限）", NextRealm());
  jingjieText.SetActive(!NextRealm().empty());
  const GubaoUpgradeData* price = Tables().gubaoUpgrades.Find(treasure.info.lv);
  const Inventory* item = price ? Tables().inventory.Find(price->costID) : nullptr;
  if (!item) return;
  const int itemsNeeded = price->exp;  // one item for each point of experience
  itemText.SetText("{}：{}（当前拥有：{}）",
                   TextManager::SetQualityColor(item->name, item->quality), itemsNeeded,
                   Player().ComputeInventoryNum(item->id));
  coinText.SetText("金钱：{}（当前拥有：{}）", ToolManager::NumShow(price->coin),
                   ToolManager::NumShow(Player().coin));
}

struct NeededItem {
  int id, count;
};

// Shows an item that the player needs to improve his treasure, and how many of it he has.
class GubaoPeiYangCostItemUI final : public Component {
 public:
  void SetInfo(NeededItem needed) {
    const Inventory& row = Tables().inventory[needed.id];
    icon.Show(row);
    nameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
    numText.SetText("{}/{}", Held(row), needed.count);
  }

 private:
  // Returns how many of an item the player has. Fragments of treasures aren't in his bag.
  static int Held(const Inventory& row) {
    const bool isFragment = row.InventoryType == InventoryType::GuBao && !row.infoTypes.empty() &&
                            row.infoTypes[0] == InfoType::GuBaoSuiPian && !row.values.empty();
    return isFragment ? AncientTreasure(row.values[0]).fragments
                      : Player().ComputeInventoryNum(row.id);
  }

  ItemIcon icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label numText{this, "numText"};
};

// The panel where an ancient treasure gets more stars, or evolves.
class GubaoPeiYangPanel final : public AncientBench {
 public:
  void ShowPage(int id, GubaoPage page) {
    tabs.Choose(page == GubaoPage::Evolve ? Evolution : Stars);
    ShowTreasure(id);
  }

 private:
  enum Tab { Stars, Evolution };

  bool IsEvolution() const { return tabs.Chosen() == Evolution; }
  int OwnFragment() const { return gubaoID + fragmentOf; }  // the item's id
  std::string WhyAtEnd() const;
  std::vector<NeededItem> Price() const;
  std::string WhyNoStep() const;
  void Draw(const AncientTreasure& treasure) override;

  Choice tabs{this, {{"tabs/tab01", "升星"}, {"tabs/tab02", "进化"}}, [this] { UpdateShow(); }};
  Label nowText{this, "steps/nowText"};
  Label arrow{this, "steps/arrow"};
  Label nextText{this, "steps/nextText"};
  Label tipsText{this, "texts/tipsText"};
  ItemRows<GubaoPeiYangCostItemUI, NeededItem> costItemUIs{
      this, "costs", [](NeededItem needed) { ToolManager::ShowInventoryCfg(needed.id); }, 4};
  Button peiyangBtn{this, "main/peiyangBtn",
                    [this] { Ask(IsEvolution() ? GubaoOp::Evolve : GubaoOp::StarUp); }, "升星",
                    &GubaoPeiYangPanel::WhyNoStep};
};

// Returns a text if the treasure has all stars or all evolutions already.
std::string GubaoPeiYangPanel::WhyAtEnd() const {
  if (!HasTreasure()) return "";  // the panel isn't open yet
  const GubaoInfo& info = AncientTreasure(gubaoID).info;
  if (IsEvolution())
    return info.jinhuaLv < Ancient::lastEvolution ? "" : "进化等级达到上限，无法再提升";
  return info.star < Ancient::lastStar ? "" : "古宝星数已经达到上限，无法再提升";
}

// Lists the fragments that a star costs in all, then the common ones that replace missing ones.
std::vector<NeededItem> FragmentsFor(const AncientTreasure& treasure, int needed) {
  std::vector<NeededItem> fragments;
  if (needed >= 1) fragments.push_back({treasure.row.gubaoID + fragmentOf, needed});
  const int missing = needed - treasure.fragments;
  if (missing > 0) fragments.push_back({Ancient::CommonFragment(treasure.row.quality), missing});
  return fragments;
}

// Lists what it costs to give the treasure another star, or to evolve it.
std::vector<NeededItem> GubaoPeiYangPanel::Price() const {
  if (!WhyAtEnd().empty()) return {};
  const AncientTreasure treasure(gubaoID);
  const int next = IsEvolution() ? Ancient::EvolutionRow(treasure.info.jinhuaLv + 1)
                                 : Ancient::StarRow(treasure.row.quality, treasure.info.star + 1);
  const auto* row = Tables().gubaoExtraProData.Find(next);
  if (!row) return {};
  std::vector<NeededItem> price = FragmentsFor(treasure, IsEvolution() ? 0 : row->costSuiPian);
  for (const auto& [id, count] : Counted(row->costIDs, row->costNums))
    if (id > 0) price.push_back({id, count});
  return price;
}

// Returns why the treasure can't get another star or evolve, or an empty text.
std::string GubaoPeiYangPanel::WhyNoStep() const {
  if (!HasTreasure()) return "";  // the panel isn't open yet
  if (const std::string end = WhyAtEnd(); !end.empty()) return end;
  Cost cost;
  // Own fragments may be missing, because Price() then contains common ones that replace them.
  for (const auto& [id, count] : Price())
    if (id != OwnFragment()) cost.Item(id, count);
  return cost.Lack();
}

// Shows the present and the next stage, and what the next one costs.
void GubaoPeiYangPanel::Draw(const AncientTreasure& treasure) {
  constexpr const char* paleYellow = "FFFF9BFF";
  const bool evolves = IsEvolution();
  const auto stage = [evolves](int level) {
    if (evolves) return fmt::format("+{}", level);
    const std::string stars = TextManager::Stars(level);
    return TextManager::SetColor(stars.empty() ? "无星" : stars, paleYellow);
  };
  const int now = evolves ? treasure.info.jinhuaLv : treasure.info.star;
  const std::string end = WhyAtEnd();
  const bool hasNext = end.empty();
  nowText.SetText(stage(now));
  nextText.SetText(hasNext ? stage(now + 1) : "");
  arrow.SetActive(hasNext);
  nextText.SetActive(hasNext);
  peiyangBtn.SetText(evolves ? "进化" : "升星");
  tipsText.SetActive(!hasNext);
  tipsText.SetText(TextManager::SetRedColor("（" + end + "）"));
  costItemUIs.Fill(Price(), &GubaoPeiYangCostItemUI::SetInfo);
}

// The panel where the player feeds items to an ancient treasure to strengthen its ability.
class GuBaoTunShiPanel final : public AncientBench {
 private:
  void Draw(const AncientTreasure& treasure) override;
  std::string WhyNoDevouring() const;

  ItemIcon itemIcon{this, "item/icon"};
  Label itemText{this, "item/nameText"};
  Label numText{this, "item/numText"};
  Label descText{this, "texts/descText"};
  Button tunshiBtn{this, "main/tunshiBtn", [this] { Ask(GubaoOp::Devour); }, "吞噬",
                   &GuBaoTunShiPanel::WhyNoDevouring};
};

// Shows which item the treasure can devour, and what it gains by that.
void GuBaoTunShiPanel::Draw(const AncientTreasure& treasure) {
  const AbilityExtraData* ability = treasure.Ability();
  const bool isFed = ability && ability->conditionType == GrowsBy::Devouring;
  const Inventory* food = isFed ? Tables().inventory.Find(ability->conditionParams.at(0)) : nullptr;
  if (food) {
    const int needed = ability->conditionParams.at(1);
    itemIcon.Show(*food);
    itemText.SetText(TextManager::SetQualityColor(food->name, food->quality));
    numText.SetText("{}/{}", needed, Player().ComputeInventoryNum(food->id));
  } else {
    itemIcon.Clear("箱");
    itemText.SetText("请放入要吞噬的道具");
    numText.SetText("");
  }
  descText.SetText(ToolManager::GetGuBaoAbilityExtraProInfo(treasure.AbilityID(), &treasure.info));
}

// Returns why the treasure can't devour an item, or an empty text.
std::string GuBaoTunShiPanel::WhyNoDevouring() const {
  if (!HasTreasure()) return "";  // the panel isn't open yet
  const AncientTreasure treasure(gubaoID);
  const AbilityExtraData* ability = treasure.Ability();
  if (!ability || ability->conditionType != GrowsBy::Devouring) return "类型不对，无法吞噬";
  if (treasure.info.param >= ability->conditionMaxNum) return "吞噬已达上限";
  const int food = ability->conditionParams.at(0), needed = ability->conditionParams.at(1);
  return Player().ComputeInventoryNum(food) < needed ? "道具不足" : "";
}

}  // namespace

// Opens the page where the player improves this ancient treasure in the chosen way.
void ShowAncientTraining(int id, GubaoPage page) {
  const auto open = [](const char* panel) -> Panel& { return *MyUiManger::OpenUI(panel); };
  switch (page) {
    case GubaoPage::Star:
    case GubaoPage::Evolve:
      return dynamic_cast<GubaoPeiYangPanel&>(open("GubaoPeiYangPanel")).ShowPage(id, page);
    case GubaoPage::Level:
      return dynamic_cast<AncientBench&>(open("GubaoShengjiPanel")).ShowTreasure(id);
    case GubaoPage::Devour:
      return dynamic_cast<AncientBench&>(open("GuBaoTunShiPanel")).ShowTreasure(id);
  }
}

void RegisterAncientTraining() {
  MyLauncher::Add<GubaoShengjiPanel>("GubaoShengjiPanel", "古宝升级");
  MyLauncher::Add<GubaoPeiYangPanel>("GubaoPeiYangPanel", "古宝培养");
  MyLauncher::Add<GuBaoTunShiPanel>("GuBaoTunShiPanel", "古宝吞噬");
}
