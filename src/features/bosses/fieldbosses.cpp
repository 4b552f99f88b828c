// The panel of the field bosses, which all players of a server can fight.

#include "rules/fieldbosses.h"

#include "config/boss.h"
#include "config/cultivationrows.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "features/bosses/SharedBossPage.h"
#include "features/bosses/attack.h"
#include "features/bosses/bosses.h"
#include "features/bosses/bossrow.h"
#include "features/combat/Fights.h"
#include "net/Answers.h"
#include "player/OfRole.h"
#include "player/records/dungeonrecords.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "ui/BossCard.h"
#include "ui/Cost.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/WindowDialogueData.h"
#include "ui/screen.h"
#include "ui/unwatched.h"

using namespace GameServerMessage;

namespace {

std::string WhyNotForPlayer(const BossData& boss) {
  if (boss.jingJieLv > 0)
    return Player().jingjieLevel < boss.jingJieLv ? "境界不足  ，无法挑战" : "";
  if (MainLevel() < boss.lv) return fmt::format("等级不足 {} ，无法挑战", boss.lv);
  return MainLevel() >= boss.lv + levelsOfFieldBoss ? "您的等级超过怪物太多了" : "";
}

std::string WhyNoPurchase() {
  return FirstOf(
      {{Player().yewaiBossBuyTimes >= Player().yewaiMaxTimes(), "可购买次数不足，无法购买！"},
       {Player().diamond < fieldFightPrice, "灵石不足，无法购买！"}});
}

class YewaiShouLingPanel final : public SinglePanel<YewaiShouLingPanel> {
 public:
  void UpdateShow() override;
  void PlayerInfoUpdateShow();

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Bosses, PlayerChange::Bag, VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES,
              VQPROPTYPE_YEWAIBOSSBUYTIMES});
  }
  void OnSecond() override;
  void BossInfoUpdateShow();
  void OnBossTap(int id) {
    chosen = id;
    UpdateShow();
  }
  void OnAtkBtnClick() {
    if (AttackBoss(chosen)) Hide();
  }
  std::string WhyNoFight() const { return WhyNoFieldFight(chosen); }
  void OnBuyBtnClick();
  void OnToggleBtnClick();
  static std::string Requirement(const BossData& boss);
  static std::string NoteOf(const BossItem& boss);

  Nested<BossCard> card{this, "BossHp"};
  Label tiaozhanTips{this, "tiaozhanTips"};
  ItemRows<SelfBossMenuToggleItemUI, int> list{this, "list", &YewaiShouLingPanel::OnBossTap, 2};
  Label attackTimesText{this, "InfoBg/attackTimesText"};
  Label buyText{this, "InfoBg/buyText"};
  Label lengqueTime{this, "InfoBg/lengqueTime"};
  Button buyBtn{this, "InfoBg/buyBtn", &YewaiShouLingPanel::OnBuyBtnClick, "购买", WhyNoPurchase};
  Button toggleBtn{this, "keys/toggleBtn", &YewaiShouLingPanel::OnToggleBtnClick, "查验"};
  Button zhuanjiBtn{this, "keys/zhuanjiBtn",
                    [this] { Model().CTosUpdateYeWaiBossRank(chosen).ShowWait(); }, "伤害排行"};
  Button atkBtn{this, "keys/atkBtn", &YewaiShouLingPanel::OnAtkBtnClick, "挑战",
                &YewaiShouLingPanel::WhyNoFight};

  static inline OfRole<int> lastChosen;  // kept while the panel is closed
  int& chosen = *lastChosen;
};

// Lists the bosses in the wild, which all players can attack, and shows the chosen one.
void YewaiShouLingPanel::UpdateShow() {
  const std::vector<int> ids = KnownBosses(BossType::YewaiBoss);
  chosen = ChosenOf(ids, chosen);
  list.Fill(ids, [this](SelfBossMenuToggleItemUI& row, int id) {
    const BossItem& boss = *StateOfBoss(id);
    const bool isInReach = WhyNotForPlayer(*boss.bossData).empty();
    row.SetInfo(boss, id == chosen, isInReach);
    if (isInReach && boss.leftHp > 0 && id != chosen) row.ShowWarmRim();
  });
  BossInfoUpdateShow();
  PlayerInfoUpdateShow();
}

// Shows the chosen boss with its hit points, and which players can attack it.
void YewaiShouLingPanel::BossInfoUpdateShow() {
  const BossItem* boss = StateOfBoss(chosen);
  tiaozhanTips.SetText(boss ? Requirement(*boss->bossData) : "");
  if (!boss) return card->Clear("野外尚无首领出没", "野外首领");
  card->Show(*boss->bossData,
             {.hp = static_cast<int64_t>(boss->leftHp),
              .name = fmt::format("{}级 {}", boss->bossData->lv, boss->bossData->name),
              .hpText = fmt::format("剩余气血值：{:.0f}", boss->leftHp),
              .isInReach = WhyNotForPlayer(*boss->bossData).empty()});
  card->SetNote(NoteOf(*boss));
}

// Some bosses are for players above a certain realm, the others for players of certain levels.
std::string YewaiShouLingPanel::Requirement(const BossData& boss) {
  using enum ColorMySelf;
  if (boss.jingJieLv > 0) {
    const JingJieData* realm = Tables().jingJieData.Find(boss.jingJieLv);
    if (Player().jingjieLevel >= boss.jingJieLv)
      return TextManager::SetColor("当前境界可挑战", Green);
    return TextManager::SetRedColor(
        fmt::format("境界达到 {} 可挑战，当前境界过低", realm ? realm->name : ""));
  }
  const int level = MainLevel(), last = boss.lv + levelsOfFieldBoss - 1;
  if (level >= boss.lv && level <= last) return TextManager::SetColor("当前等级可挑战", Green);
  return TextManager::SetRedColor(
      fmt::format("{}-{}级可挑战，当前等级过{}", boss.lv, last, level < boss.lv ? "低" : "高"));
}

int SecondsUntilReturn(const BossItem& boss) {
  return boss.deadTime + boss.bossData->missSecond - Main::_instance->GetCurrentTime();
}

// Returns who killed the boss and when it comes back, or an empty text while it lives.
std::string YewaiShouLingPanel::NoteOf(const BossItem& boss) {
  if (boss.leftHp > 0) return "";
  std::string note = "击杀者：" + PlainText(boss.killerName);
  const int left = SecondsUntilReturn(boss);
  if (boss.deadTime > 0 && left > 0)
    note += fmt::format("\n刷新时间：{}小时{}分{}秒", left / 3600, left / 60 % 60, left % 60);
  return note;
}

// Shows the player's attempts against these bosses. A charm (挑战令) serves as another one.
void YewaiShouLingPanel::PlayerInfoUpdateShow() {
  const int left = Player().yewaiBossAtkTimes, charms = FieldCharms();
  attackTimesText.SetText(left < 1 && charms > 0 ? fmt::format("可用挑战令：{}枚", charms)
                                                 : fmt::format("剩余可参与次数：{}", left));
  // The limit shrinks when the player's month card expires, but the page never shows less than 0.
  buyText.SetText("剩余可购买次数：{}/{}",
                  std::max(Player().yewaiMaxTimes() - Player().yewaiBossBuyTimes, 0),
                  Player().yewaiMaxTimes());
  OnSecond();
}

// Shows how long the player must rest after an attack, and when a dead boss comes back.
void YewaiShouLingPanel::OnSecond() {
  lengqueTime.SetText(CoolDown("挑战", Player().GetLengQueLeftTime()));
  const BossItem* boss = StateOfBoss(chosen);
  if (!boss) return;
  card->SetNote(NoteOf(*boss));
  // The boss must have come back by now, so this requests its state.
  if (boss->leftHp <= 0 && boss->deadTime > 0 && SecondsUntilReturn(*boss) <= 0)
    Model().CTosUpdateYeWaiBossInfo(BossesFor::People, {chosen});
}

// This button doesn't change anything. It only tells the player why he can't fight the boss now.
void YewaiShouLingPanel::OnToggleBtnClick() {
  if (const std::string why = WhyNoFight(); !why.empty()) return MessageManger::Show(why);
  if (!IsFreeForBoss()) MessageManger::Show("正在挑战其它首领中！");
}

void YewaiShouLingPanel::OnBuyBtnClick() {
  MyLauncher::BaseCreatorShow("WindowDiloagueSlider",
                              WindowDialogueData{.title = "购买野外战斗次数",
                                                 .desc = "请滑动进度条，选择野外战斗次数。",
                                                 .btnName = "购买",
                                                 .offer = FieldFights()});
}

}  // namespace

// Returns why the player can't attack this boss in the wild now, or an empty text.
std::string WhyNoFieldFight(int bossID) {
  const BossItem* boss = StateOfBoss(bossID);
  if (!boss) return "野外尚无首领出没";
  // Only the player's first attack on a boss costs him an attempt or a charm.
  const bool hasAttacked = boss->isEffective;
  const bool mayFight = hasAttacked || Player().yewaiBossAtkTimes > 0 || FieldCharms() > 0;
  const std::string why = WhyNotForPlayer(*boss->bossData);
  return FirstOf({{!why.empty(), why},
                  {!mayFight, "参与次数不足，无法再挑战"},
                  {boss->leftHp <= 0, "首领已经死亡，无法攻击"},
                  {Player().GetLengQueLeftTime() > 0, "攻击正在冷却中，无法挑战"}});
}

int FieldCharms() {
  return Player().ComputeInventoryNum(Goods::challengeCharm) +
         Player().ComputeInventoryNum(Goods::fieldCharm);
}

// Describes the dialog where the player buys further attempts to fight bosses in the wild.
QuantityOffer FieldFights() {
  const auto left = [] { return Player().yewaiMaxTimes() - Player().yewaiBossBuyTimes; };
  const auto costLine = [](int times) {
    return fmt::format("消耗灵石:{}，增加次数:{}", times * fieldFightPrice, times);
  };
  const auto refusal = [left](int times) {
    if (left() <= 0) return "可购买次数不足，无法购买！";
    return Player().diamond < int64_t{times} * fieldFightPrice ? "灵石不足，无法购买！" : "";
  };
  return {.most = std::min<int64_t>(left(), Cost().Diamond(fieldFightPrice).Times()),
          .costLine = costLine,
          .refusal = refusal,
          .send = [](int times) { Model().CTosBuyYeWaiBossTimes(times); }};
}

void LogicModel::STocBuyYeWaiBossTimes(const TocBuyYeWaiBossTimes& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show(fmt::format("野外首领攻击次数+{}", reply.times));
  if (SureDialoguePanel::Asks("YewaiBossTimesAdd")) SureDialoguePanel::Instance().Hide();
  if (YewaiShouLingPanel::_instance) YewaiShouLingPanel::_instance->PlayerInfoUpdateShow();
}

// The server's reply about these bosses opens their page, or lets the player's servant attack one.
void RegisterFieldBosses() {
  MyLauncher::Add<YewaiShouLingPanel>("YewaiPanel", "野外首领");
  SureDialoguePanel::AddAction("YewaiBossTimesAdd", [] {
    if (const std::string why = WhyNoPurchase(); !why.empty()) return Refuse(why);
    Model().CTosBuyYeWaiBossTimes(/*times=*/1).ShowMask();
    return false;  // the reply closes the dialog
  });
  Answers<TocUpdateYeWaiBossInfo>::On(
      {BossesFor::OwnPage}, [](const TocUpdateYeWaiBossInfo&) { MyLauncher::Show("YewaiPanel"); });
  Answers<TocUpdateYeWaiBossInfo>::On({BossesFor::Servant}, [](const TocUpdateYeWaiBossInfo&) {
    if (auto* servant = dynamic_cast<SpiritServant*>(MyUiManger::GetUI("LingPuPanel")))
      servant->FindOneYewaiBossToAtk();
  });
}
