// Bosses that each player fights alone, so that nobody else can defeat them first.

#include "rules/ownbosses.h"

#include "config/boss.h"
#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/guide.h"
#include "config/inscription.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/vip.h"
#include "core/Main.h"
#include "features/bosses/attack.h"
#include "features/bosses/bosses.h"
#include "features/bosses/bossrow.h"
#include "features/combat/Fights.h"
#include "net/Answers.h"
#include "player/OfRole.h"
#include "player/records/dungeonrecords.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "ui/BossCard.h"
#include "ui/HelpPanel.h"
#include "ui/ItemIcon.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/unwatched.h"

namespace {

// Four panels for bosses that the player fights alone, each redrawn as a whole by its UpdateShow.
// They take the id of a boss from Player() or from the player's choice, look up its state with
// StateOfBoss, and must cope with finding none. OnCreate names the changes that concern a panel,
// and a fight button pairs AttackBoss with a function that gives the reason against the fight.
// Buying a fight takes a longer path: button, dialog, the action registered under
// "SelfBossTimesAdd", request, and then the reply, which refreshes the numbers and closes the
// dialog.
std::string RealmName(int realm) {
  const JingJieData* row = Tables().jingJieData.Find(realm);
  return row ? row->name : "无";
}

// Rounds to a whole number, so 1234.6 reads as 1235. A boss with 0.4 left reads as 0, although the
// checks for leftHp <= 0 still count him as alive.
std::string LeftLine(const BossItem& item) {
  return fmt::format("剩余气血值：{:.0f}", item.leftHp);
}

// --- Personal bosses ---

std::string WhyNoPurchase() {
  // The result is empty if the purchase is possible. The limit comes first, so a player who lacks
  // both hears about the limit and not about the price. Both the button and the confirmed dialog
  // ask this function.
  return FirstOf({{Player().selfBossBuyTimes >= ownBossFightsToBuy, "可购买次数不足，无法购买！"},
                  {Player().wencaiValue < ownBossFightPrice, "文采值不足，无法购买！"}});
}

class SelfBossPanel final : public SinglePanel<SelfBossPanel> {
 public:
  void UpdateShow() override;
  void PlayerInfoUpdateShow() const;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Bosses, GameServerMessage::VQPROPTYPE_SELFBOSSATKTIMES,
              GameServerMessage::VQPROPTYPE_SELFBOSSBUYTIMES});
  }
  // Only stores the id. UpdateShow then checks it against the known bosses and redraws the list,
  // the card and the numbers.
  void OnBossTap(int id) {
    chosen = id;
    UpdateShow();
  }
  std::string WhyNoFight() const;
  void OnBuyBtnClick();
  void OnZhuanjiBtnClick();

  Nested<BossCard> card{this, "BossHp"};
  ItemRows<SelfBossMenuToggleItemUI, int> list{this, "list", &SelfBossPanel::OnBossTap, 2};
  Label attackTimesText{this, "InfoBg/attackTimesText"};
  Label buyText{this, "InfoBg/buyText"};
  Button buyBtn{this, "InfoBg/buyBtn", &SelfBossPanel::OnBuyBtnClick, "购买", WhyNoPurchase};
  Button zhuanjiBtn{this, "keys/zhuanjiBtn", &SelfBossPanel::OnZhuanjiBtnClick, "传记"};
  Button atkBtn{this, "keys/atkBtn", [this] { AttackBoss(chosen); }, "挑战",
                &SelfBossPanel::WhyNoFight};

  static inline OfRole<int> lastChosen;  // kept while the panel is closed
  // A reference, so what OnBossTap and UpdateShow assign goes straight into lastChosen and
  // outlives the panel.
  int& chosen = *lastChosen;
};

// Lists the bosses that only this player fights, and shows the chosen one.
void SelfBossPanel::UpdateShow() {
  const std::vector<int> ids = KnownBosses(BossType::SelfBoss);
  // Must come before the list and the card are filled, because both use the corrected id. The
  // remembered one may no longer be among the known bosses.
  chosen = ChosenOf(ids, chosen);
  list.Fill(ids, [this](SelfBossMenuToggleItemUI& row, int id) {
    // Every id from KnownBosses must have a state, because the pointer is used unchecked.
    const BossItem& boss = *StateOfBoss(id);
    // The same comparison as in WhyNoFight, so the look of the row and the refusal agree: a boss
    // of level 50 is in reach from level 50 on.
    row.SetInfo(boss, id == chosen, /*isInReach=*/MainLevel() >= boss.bossData->lv);
  });
  if (const BossItem* boss = StateOfBoss(chosen))
    card->Show(*boss->bossData, {.hp = static_cast<int64_t>(boss->leftHp),
                                 .hpText = LeftLine(*boss),
                                 .isInReach = MainLevel() >= boss->bossData->lv});
  else
    card->Clear("还没有首领现身");
  PlayerInfoUpdateShow();
}

// Separate from UpdateShow so that the reply to a purchase can refresh the two numbers without
// rebuilding the list. With a limit of 5 and 2 fights bought, the second line ends in 3/5.
void SelfBossPanel::PlayerInfoUpdateShow() const {
  attackTimesText.SetText("剩余可攻击次数：{}", Player().selfBossAtkTimes);
  buyText.SetText("剩余可购买次数：{}/{}", ownBossFightsToBuy - Player().selfBossBuyTimes,
                  ownBossFightsToBuy);
}

std::string SelfBossPanel::WhyNoFight() const {
  const BossItem* boss = StateOfBoss(chosen);
  // This can't move into the list below: all entries of the list are evaluated before FirstOf
  // picks one, and they read through the pointer.
  if (!boss) return "还没有首领现身";
  const int level = boss->bossData->lv;
  return FirstOf({{MainLevel() < level, fmt::format("等级不足 {} ，无法挑战", level)},
                  {boss->leftHp <= 0, "首领已经死亡，无法攻击"},
                  {Player().selfBossAtkTimes < 1, "攻击次数不够，无法攻击"}});
}

void SelfBossPanel::OnBuyBtnClick() {
  // Buys nothing yet. The last argument is the key under which RegisterOwnBosses adds the action,
  // and by which the reply recognizes the dialog, so all three must stay the same.
  SureDialoguePanel::Show(
      "首领挑战", fmt::format("是否愿意花费{}文采值增加一次首领挑战攻击次数？", ownBossFightPrice),
      "SelfBossTimesAdd");
}

void SelfBossPanel::OnZhuanjiBtnClick() {
  const BossItem* boss = StateOfBoss(chosen);
  // A description of "0" counts as missing, just like an empty one.
  if (!boss || boss->bossData->desc01.empty() || boss->bossData->desc01 == "0")
    return MessageManger::Show("该首领传记尚未准备好");
  HelpPanel::Instance().Show(boss->bossData->name, boss->bossData->desc01,
                             HelpTextLoadType::BossZhuanJi);
}

// --- The overlord (zhuzai) ---

class ZhuzaiPanel final : public SinglePanel<ZhuzaiPanel>, public BossPage {
 public:
  void UpdateShow() override;
  bool IsSkip() const override { return TogSkip.IsOn(); }

 private:
  void OnCreate() override {
    using namespace GameServerMessage;
    // These are the values that UpdateShow reads: the state of the boss, the attacks left, the id
    // of the current boss and his rebirths.
    UpdateOn({PlayerChange::Bosses, VQPROPTYPE_ZHUZAIBOSSATKTIMES, VQPROPTYPE_CURZHUZAIBOSSID,
              PropCouple::zhuzaiWave});
  }
  static std::string WhyNoFight();

  Nested<BossCard> card{this, "BossHp"};
  Label leftTimeText{this, "leftTimeText"};
  Toggle TogSkip{this, "TogSkip", "跳过战斗"};
  // The id is read when the button is tapped, so the attack goes to the boss who is current then,
  // not to the one from when the panel was created.
  Button fightBtn{this, "fightBtn", [this] { AttackBoss(Player().currentZhuzaiId, !IsSkip()); },
                  "挑战", &ZhuzaiPanel::WhyNoFight};
};

// Shows the overlord (zhuzai), a boss of the player's own, who can have been reborn several times.
void ZhuzaiPanel::UpdateShow() {
  leftTimeText.SetText("剩余挑战次数：{}", Player().zhuzaiTiaozhanTimes);
  const BossItem* boss = StateOfBoss(Player().currentZhuzaiId);
  // Null if the boss has no state or if no monster belongs to his row, so the one check below
  // covers both.
  const Monster* monster = boss ? MonsterOf(*boss->bossData) : nullptr;
  if (!monster) return card->Clear("主宰尚未降临");
  std::string name = fmt::format("{}级 {}", monster->monsterLv, monster->name);
  // With 2 rebirths, a name such as "50级 X" becomes "2转·50级 X". Without rebirths, it stays as it
  // is.
  if (const int rebirths = Player().zhuzaiWave; rebirths > 0)
    name = fmt::format("{}转·", rebirths) + name;
  card->Show(*boss->bossData,
             {.hp = std::llround(boss->leftHp), .name = name, .hpText = LeftLine(*boss)});
  card->SetNote("境界：" + RealmName(monster->jingjieLv));
}

std::string ZhuzaiPanel::WhyNoFight() {
  return FirstOf(
      {{MainLevel() < levelForOverlord, fmt::format("{}级以上方可参与", levelForOverlord)},
       {Player().zhuzaiTiaozhanTimes <= 0, "挑战次数不足，无法挑战"},
       {!StateOfBoss(Player().currentZhuzaiId), "主宰尚未降临"}});
}

// --- Rewards in a row of cells ---

class TianDiRewardItem : public Component {
 public:
  void onSetInfo(int id, int count) {
    const Inventory& item = Tables().inventory[id];
    icon.Show(item);
    title.SetText("{}x{}", item.name, count);
  }

 private:
  ItemIcon icon{this, "Image", [] {}};
  Label title{this, "infoBg/Text"};
};

// Shows the items with these ids in the cells, and how many (nums) the player gets of each.
void FillRewards(Rows<TianDiRewardItem>& lists, const std::vector<int32_t>& ids,
                 const std::vector<int32_t>& nums) {
  // The two lists belong together by position: ids {5, 7} with nums {1, 3} give one of item 5 and
  // three of item 7.
  lists.Fill(Counted(ids, nums), [](TianDiRewardItem& cell, const auto& item) {
    cell.onSetInfo(/*id=*/item.first, /*count=*/item.second);
  });
}

// --- The treasury of heaven and earth, where a boss guards a chest ---

class TianDiBaoKuPanel final : public SinglePanel<TianDiBaoKuPanel>, public BossPage {
 public:
  void UpdateShow() override;
  bool IsSkip() const override { return TogSkip.IsOn(); }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Bosses, PropCouple::tiandiBaoKuID, PropCouple::tiandiBaoKuBossTimes});
  }
  void OnButton_rewardBtnClick() {
    // Without a chest, the tap does nothing. The panel changes only when the reply arrives,
    // through the handler in RegisterOwnBosses.
    if (const GetTreasure* chest = Chest()) Model().CTosOpBox(chest->id).ShowMask();
  }
  void OnButton_yuLanBtnClick();
  static const GetTreasure* Chest();

  Nested<BossCard> card{this, "HpInfoBg"};
  Group fight{this, "#fight"};
  Label tiaozhanTips{this, "#fight/#tiaozhanTips"};
  Toggle TogSkip{this, "#fight/TogSkip", "跳过战斗"};
  Button fightBtn{this, "#fight/#fightBtn",
                  [this] { AttackBoss(Player().tiandiBaoKuID, !IsSkip()); }, "挑战",
                  [] { return Player().tiandiBaoKuBossTimes < 1 ? "次数不足" : ""; }};
  Group reward{this, "#reward"};
  Rows<TianDiRewardItem> lists{this, "#reward/list", 4};
  Button rewardBtn{this, "#reward/#rewardBtn", &TianDiBaoKuPanel::OnButton_rewardBtnClick, "领取"};
  Button yuLanBtn{this, "#yuLanBtn", &TianDiBaoKuPanel::OnButton_yuLanBtnClick, "奖励预览"};
};

const GetTreasure* TianDiBaoKuPanel::Chest() {
  // The param of the boss's row is the key of his chest. The result is null without a boss and
  // also without a row for the chest, so callers must check it even when they have a boss.
  const BossItem* boss = StateOfBoss(Player().tiandiBaoKuID);
  return boss ? Tables().getTreasure.Find(boss->bossData->param) : nullptr;
}

// Shows the boss who guards the treasury or, once he is dead, what lies in it.
void TianDiBaoKuPanel::UpdateShow() {
  const BossItem* boss = StateOfBoss(Player().tiandiBaoKuID);
  const GetTreasure* chest = Chest();
  const bool isDead = boss && boss->leftHp <= 0;
  // At most one of the two groups is visible. Without a boss, isDead is false and both are hidden.
  // This has to happen before the early return below, or the groups of an earlier boss would stay
  // on the screen.
  fight.SetActive(boss && !isDead);
  reward.SetActive(isDead);
  // Depends on the chest alone, so the preview is offered both before and after the boss's death.
  yuLanBtn.SetActive(chest);
  if (!boss) return card->Clear("宝库尚未现世");
  card->Show(*boss->bossData, {.hp = std::llround(boss->leftHp), .name = boss->bossData->name});
  card->SetNote("限制境界：" + RealmName(boss->bossData->jingJieLv));
  tiaozhanTips.SetText("今日剩余挑战次数：{}", Player().tiandiBaoKuBossTimes);
  // While the boss lives, the group with these cells is hidden, so they are filled only after his
  // death.
  if (isDead && chest) FillRewards(lists, chest->inventoryIDs, chest->inventoryNums);
}

// Shows what the player gets when he has defeated the boss.
void TianDiBaoKuPanel::OnButton_yuLanBtnClick() {
  const BossItem* boss = StateOfBoss(Player().tiandiBaoKuID);
  const GetTreasure* chest = Chest();
  if (!boss || !chest) return;
  std::string text = "可获得：";
  for (const auto& [id, count] : Counted(chest->inventoryIDs, chest->inventoryNums))
    text += fmt::format("\n{}x{}", Tables().inventory[id].name, count);
  HelpPanel::Instance().Show("奖励预览", boss->bossData->name + "通关奖励", text);
}

// --- The seven sins, one of which comes each month ---

class QiZongZuiPanel final : public SinglePanel<QiZongZuiPanel>, public BossPage {
 public:
  void Show() override;
  void UpdateShow() override;
  bool IsSkip() const override { return TogSkip.IsOn(); }

 private:
  void OnCreate() override {
    // The bag matters here because the price of a fight is an item, whose number the panel shows.
    UpdateOn({PlayerChange::Bosses, PlayerChange::Bag, PropCouple::qizongzuiBossID});
  }
  void Rest(int seconds);
  std::string WhyNoFight() const;
  void _onButton_fightBtnClick() {
    // The pause starts with the tap, whatever becomes of the attack, and keeps quick taps from
    // sending several.
    Rest(2);
    AttackBoss(Player().qizongzuiBossID, !IsSkip());
  }
  void _onButton_helpBtnClick();
  static const QiZongZuiData* Sin();
  static int DaysToRefresh();

  Nested<BossCard> card{this, "HpInfoBg"};
  Label words{this, "words/#laoziText"};
  Label author{this, "words/#fanText"};
  Rows<TianDiRewardItem> lists{this, "list", 4};
  Label tips{this, "#tips"};
  Label tiaozhanTips{this, "#tiaozhanTips"};
  Label cd{this, "#cd"};
  Toggle TogSkip{this, "#TogSkip", "跳过战斗"};
  Button helpBtn{this, "keys/#helpBtn", &QiZongZuiPanel::_onButton_helpBtnClick, "玩法"};
  Button fightBtn{this, "keys/#fightBtn", &QiZongZuiPanel::_onButton_fightBtnClick, "挑战",
                  &QiZongZuiPanel::WhyNoFight};

  int atkTime = 0;  // the seconds until the player can attack again
};

// Goes from the player's boss id to the boss's row, and from its param to the row of the sin. Null
// if either row is missing.
const QiZongZuiData* QiZongZuiPanel::Sin() {
  const BossData* boss = Tables().bossData.Find(Player().qizongzuiBossID);
  return boss ? Tables().qizongzuiData.Find(boss->param) : nullptr;
}

void QiZongZuiPanel::Show() {
  Panel::Show();
  // The warning is here and not in UpdateShow, so that it comes once for each opening and not with
  // every refresh.
  if (Sin()) return;
  Log::Warning("qizongzuiData has no row for the boss {}", Player().qizongzuiBossID);
  MessageManger::Show("找不到这个怪物");
}

// Returns the days, rounded, until the first of the next month, when another boss comes.
int QiZongZuiPanel::DaysToRefresh() {
  if (!Main::_instance) return 0;
  const DateTime now = DateTime::InChina(Main::_instance->GetCurrentTime());
  const bool isDecember = now.month == 12;
  // In December, the year must advance too: from any day in December 2024, the next date is 1
  // January 2025.
  const DateTime next{.year = isDecember ? now.year + 1 : now.year,
                      .month = isDecember ? 1 : now.month + 1,
                      .day = 1,
                      .hour = 6};  // when each day of the game begins
  constexpr double secondsOfDay = 86400;
  const auto left = static_cast<double>(next.Seconds() - now.Seconds());
  // From 10 June 20:00 to 1 July 06:00 it's 20 days and 10 hours, about 20.4, which gives 20. In
  // the last hours of a month the result is 0.
  return static_cast<int>(std::nearbyint(left / secondsOfDay));
}

// Shows the boss of this month, who stands for one of the seven sins.
void QiZongZuiPanel::UpdateShow() {
  const QiZongZuiData* data = Sin();
  const BossItem* boss = data ? StateOfBoss(data->bossID) : nullptr;
  // Hides the parent, which holds both the quotation and its author, so neither remains when there
  // is no row for the sin.
  words.Object().Parent()->SetActive(data);
  if (!boss) {
    // Only for a sin whose boss has no state. If the sin itself is missing, Show has already told
    // the player.
    if (data) MessageManger::Show("参数异常，无法加载");
    return card->Clear("罪孽尚未成形");
  }
  card->Show(*boss->bossData, {.hp = std::llround(boss->leftHp),
                               .name = fmt::format("{}·{}", data->indexName, data->name),
                               .desc = data->desc});
  words.SetText("{}\n{}", data->laoziTitle, data->laoziText);
  author.SetText(data->zuozheText);
  tips.SetText("每月1号凌晨6点整刷新，离刷新倒计时：{}天后", DaysToRefresh());
  // Without the rewards, the price isn't shown either.
  if (data->ids.size() != data->nums.size()) return MessageManger::Show("奖励道具ID和数量不一致");
  FillRewards(lists, data->ids, data->nums);
  // The 1 is the price of a fight and the number after the slash is what the player owns: "1/3"
  // with three charms. WhyNoFight asks for the same single charm.
  tiaozhanTips.SetText("挑战消耗:{}1/{}", Tables().inventory[Goods::sinCharm].name,
                       Player().ComputeInventoryNum(Goods::sinCharm));
}

std::string QiZongZuiPanel::WhyNoFight() const {
  const QiZongZuiData* data = Sin();
  const BossData* boss = data ? Tables().bossData.Find(data->bossID) : nullptr;
  if (!boss) return "找不到这个怪物";
  // May be null, unlike the row above. Without a state, the check for a dead boss is skipped and
  // the other conditions decide.
  const BossItem* state = StateOfBoss(boss->id);
  return FirstOf({{atkTime != 0, "战斗冷却中,请等待"},
                  {state && state->leftHp <= 0, "首领已经死亡，无法攻击"},
                  {Player().ComputeInventoryNum(Goods::sinCharm) < 1, "道具不足"},
                  {Player().jingjieLevel < boss->jingJieLv,
                   fmt::format("{}方可参与", RealmName(boss->jingJieLv))}});
}

// Counts down with After, because OnSecond isn't called while the panel is hidden.
void QiZongZuiPanel::Rest(int seconds) {
  // Each call shows the seconds and plans the next call. Rest(2) shows 2, a second later 1, and
  // then Rest(0) clears the text and ends the chain. As WhyNoFight refuses while atkTime isn't 0,
  // a tap can't start a second chain beside the first.
  atkTime = seconds;
  cd.SetText(atkTime ? fmt::format("{}秒后可挑战", atkTime) : "");
  if (atkTime) After(1, {this, [this] { Rest(atkTime - 1); }});
}

void QiZongZuiPanel::_onButton_helpBtnClick() {
  if (const QiZongZuiData* data = Sin())
    HelpPanel::Instance().Show("七宗罪玩法详解", data->helpPath, HelpTextLoadType::HelpTextPath);
}

}  // namespace

void LogicModel::STocBuySingleBossTimes(const GameServerMessage::TocBuySingleBossTimes& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("个人首领攻击次数+1");
  // Checks _instance, because a reply mustn't create a panel that the player hasn't opened.
  if (SelfBossPanel::_instance) SelfBossPanel::_instance->PlayerInfoUpdateShow();
  // By now the dialog may be asking something else, and then it has to stay open.
  if (SureDialoguePanel::Asks("SelfBossTimesAdd")) SureDialoguePanel::Instance().Hide();
}

void RegisterOwnBosses() {
  MyLauncher::Add<SelfBossPanel>("SelfBossPanel", "个人首领");
  MyLauncher::Add<ZhuzaiPanel>("ZhuzaiPanel", "主宰");
  MyLauncher::Add<TianDiBaoKuPanel>("TianDiBaoKuPanel", "天地宝库");
  MyLauncher::Add<QiZongZuiPanel>("QiZongZuiPanel", "七宗罪");
  SureDialoguePanel::AddAction("SelfBossTimesAdd", [] {
    // Checked again, because the limit or the player's wencaiValue may have changed since the
    // dialog opened.
    if (const std::string why = WhyNoPurchase(); !why.empty()) return Refuse(why);
    Model().CTosBuySingleBossTimes().ShowMask();
    return false;  // the reply closes the dialog
  });
  using GameServerMessage::TocOpBox;
  // Answers for this type of chest only. The redraw replaces the boss and his chest with whatever
  // the player's data now holds, and is skipped while the panel is hidden.
  Answers<TocOpBox>::On({static_cast<int>(GetTreasureType::TianDiBaoKu)}, [](const TocOpBox&) {
    if (TianDiBaoKuPanel::_instance && TianDiBaoKuPanel::_instance->IsShown())
      TianDiBaoKuPanel::_instance->UpdateShow();
  });
}
