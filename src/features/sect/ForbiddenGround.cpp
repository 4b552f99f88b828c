// The panel where the player fights in his sect's tower, or against his sect's boss.

#include <optional>

#include "config/boss.h"
#include "config/guide.h"
#include "config/menpai.h"
#include "config/monster.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "features/bosses/WorldBossPaihangPanel.h"
#include "features/combat/Fights.h"
#include "features/dungeons/FloorChallenge.h"
#include "features/sect/sect.h"
#include "protocol/dungeon.h"
#include "rules/sects.h"
#include "rules/sharedbosses.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"
#include "ui/HelpPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

enum Tab { Boss, Trial, Thunder };

// Opens the panel again after a fight, with the tab where the fight was started.
void ReturnTo(Tab tab) {
  MyLauncher::BaseCreatorShow("NewMenPaiJinDiPanel", tab);
}

const JindiData* OwnGround() {
  const MenpaiData* sect = Tables().menpaiData.Find(Player().menpaiId);
  return sect ? Tables().jindiData.Find(sect->jindiId) : nullptr;
}

std::optional<FloorChallenge> OwnTower() {
  const JindiData* ground = OwnGround();
  const bool isTold = ground && Player().challengeServerData.contains(ground->challengeID);
  if (!isTold || !FloorChallenge(ground->challengeID).Exists()) return {};
  return FloorChallenge(ground->challengeID);
}

Hindrance OfTower(std::string (FloorChallenge::*why)() const) {
  return [=] {
    const auto tower = OwnTower();
    return tower ? ((*tower).*why)() : "尚无记录";
  };
}

// The tab with the sect's tower, where the player fights floor by floor.
class MenpaiJindiPanel final : public Component {
 public:
  void UpdateShow();

 private:
  void OnJindiBtnClick();
  void OnSaodiBtnClick();
  void OnResetClick();

  Label nameText{this, "nameText"};
  Group words{this, "words"};
  Label descText{this, "words/descText"};
  Button resetBtn{this, "keys/resetBtn", &MenpaiJindiPanel::OnResetClick, "重置",
                  OfTower(&FloorChallenge::WhyNoReset)};
  Button saodangBtn{this, "keys/saodangBtn", &MenpaiJindiPanel::OnSaodiBtnClick, "扫荡",
                    OfTower(&FloorChallenge::WhyNothingSwept)};
  Button jindiBtn{this, "keys/jindiBtn", &MenpaiJindiPanel::OnJindiBtnClick, "挑战",
                  OfTower(&FloorChallenge::WhyNoFight)};
};

// Shows the tower in the sect's forbidden ground, and how far the player has come there.
void MenpaiJindiPanel::UpdateShow() {
  const JindiData* ground = OwnGround();
  const auto tower = OwnTower();
  nameText.SetText(ground ? ground->name : "门派禁地");
  if (!ground || !tower) return descText.SetText("尚无记录");
  const CombatPoint& fight = tower->NextPoint();
  descText.SetText(
      "当前层数：{}/{}\n"
      "历史最高：{}\n"
      "挑战奖励：{}\n"
      "首通奖励：{}\n"
      "禁地描述：{}，{}\n\n\n"
      "扫荡要求：扫荡需要玩家地位达到“内门弟子”，并且学习《连战心得》《登塔如飞》两本书，"
      "才可以激活.",
      tower->State().currentFloor, tower->Row().floorMax, tower->BestText(), fight.desc,
      fight.desc02, ground->desc, tower->Row().desc);
}

void MenpaiJindiPanel::OnJindiBtnClick() {
  if (const auto tower = OwnTower())
    tower->Fight().Watch(UIActionPanelCallType::MenPaiJinDi, {},
                         {&Model(), [] { ReturnTo(Trial); }});
}

void MenpaiJindiPanel::OnSaodiBtnClick() {
  if (const auto tower = OwnTower()) tower->Sweep();
}

void MenpaiJindiPanel::OnResetClick() {
  if (const auto tower = OwnTower()) tower->Reset();
}

// The tab with a boss that all members of the sect fight together.
class menPaiBossPanel final : public Component {
 public:
  static constexpr int guardian = 10001;

  void UpdateShow(const BossInfo& info);
  void ShowTimes() const;

 private:
  const BossData* Row() const { return Tables().bossData.Find(bossInfo.bossID); }
  void OnButton_infoBtnClick();
  void OnButton_paihangBtnClick();
  void OnfightBtnClick();
  std::string WhyNoFight() const;

  Nested<BossCard> card{this, "boss"};
  Label timesText{this, "InfoBg/timesText"};
  Button infoBtn{this, "infoBtn", &menPaiBossPanel::OnButton_infoBtnClick, "首领信息"};
  Button paihangBtn{this, "paihangBtn", &menPaiBossPanel::OnButton_paihangBtnClick, "伤害排行"};
  Button fightBtn{this, "fightBtn", &menPaiBossPanel::OnfightBtnClick, "挑战",
                  &menPaiBossPanel::WhyNoFight};

  BossInfo bossInfo;
};

void menPaiBossPanel::UpdateShow(const BossInfo& info) {
  bossInfo = info;
  ShowTimes();
  const BossData* row = Row();
  if (!row) return card->Clear("神兽尚未现身");
  card->Show(*row, {.hp = info.leftHP, .hpFactor = info.hPTimes + 1.0, .name = row->name});
}

void menPaiBossPanel::ShowTimes() const {
  timesText.SetText("挑战次数： {}/{}", Player().menpaiBossTimes, guardianFightsADay);
}

std::string InTenThousands(int64_t damage) {
  constexpr int64_t wan = 10'000, yi = 100'000'000;
  return damage < yi ? fmt::format("{}万", damage / wan) : fmt::format("{}亿", damage / yi);
}

// Shows what is known about the guardian, and how much merit each band of damage brings.
void menPaiBossPanel::OnButton_infoBtnClick() {
  const BossData* row = Row();
  if (!row) return;
  std::string merits = "\n\n\n攻击奖励：";
  int line = 0;
  const auto tell = [&](int64_t band, const char* side, int merit) {
    merits += fmt::format("\n{}、攻击伤害{}{}，则获得门派贡献{}点。", ++line, InTenThousands(band),
                          side, merit);
  };
  // Each number in guardianBands is the upper limit of a band of damage.
  for (const int64_t band : guardianBands) tell(band, "以下", MeritFor(band - 1));
  const int64_t highest = *std::rbegin(guardianBands);
  tell(highest, "以上", MeritFor(highest));
  HelpPanel::Instance().Show(row->name + "数据详解", row->desc + merits,
                             HelpTextLoadType::BossInfo);
}

void menPaiBossPanel::OnButton_paihangBtnClick() {
  if (Row()) WorldBossPaihangPanel::Ask(bossInfo.bossID, Player().menpaiId);
}

// Returns why the player can't fight the sect's guardian beast now, or an empty text.
std::string menPaiBossPanel::WhyNoFight() const {
  constexpr int secondsPerHour = 3600;
  const int joined = Player().joinMenpaiTimes, now = Main::_instance->GetCurrentTime();
  const int secondsLeft = joined + hoursUntilGuardian * secondsPerHour - now;
  const int fullHoursLeft = secondsLeft / secondsPerHour;  // 0 in the last hour
  // New members of the sect must wait for some hours before their first fight.
  if (joined >= 1 && secondsLeft > 0) return fmt::format("{}小时后方可进行挑战！", fullHoursLeft);
  if (Player().menpaiBossTimes >= guardianFightsADay) return "今日挑战次数已用尽";
  if (!Row()) return Model().Awaits<TosActorWorldBossData>() ? "请稍候……" : "神兽尚未现身";
  if (bossInfo.leftHP < 1) return "神兽已被击退，稍后再来";
  return now - bossInfo.lastChallengeTime < restAfterBoss ? "挑战正在冷却中！" : "";
}

void menPaiBossPanel::OnfightBtnClick() {
  Fights::OnSelfBossBtnClick(guardian, Player().menpaiId)
      .Watch(UIActionPanelCallType::MenPaiJinDi, {}, {&Model(), [] { ReturnTo(Boss); }});
}

// The panel of the sect's forbidden ground. The tab for the thunder pool doesn't work yet.
class MenPaiJinDiFinalPanel final : public BaseUI, public CatchesUp {
  void OnCreate() override { UpdateOn({PlayerChange::Challenge, PropCouple::menpaiBossTimes}); }
  void OnShow(Any param1, Any, Args) override {
    const Tab tab = Param<Tab>(param1, Trial);
    tabs.Choose(tab);
    OnTab(tab);
  }
  void OnUpdateShow(Any param1, Args) override;
  void OnTab(int tab);
  void CatchUp() override {
    if (tabs.Chosen() == Boss) AskForGuardian();
  }
  static void AskForGuardian() {
    Model().CTosActorWorldBossData(Player().menpaiId, menPaiBossPanel::guardian);
  }

  Nested<menPaiBossPanel> panel_boss{this, "panel_boss"};
  Nested<MenpaiJindiPanel> panel_jindi{this, "panel_jindi"};
  Group panel_leichi{this, "panel_leichi"};
  Choice tabs{
      this,
      {{"menu/bossBtn", "门派首领"}, {"menu/shilianBtn", "禁地试炼"}, {"menu/leichiBtn", "雷池"}},
      &MenPaiJinDiFinalPanel::OnTab};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// Shows a part of the sect's forbidden ground: its guardian, the trial or the thunder pool.
void MenPaiJinDiFinalPanel::OnTab(int tab) {
  panel_boss.SetActive(tab == Boss);
  panel_jindi.SetActive(tab == Trial);
  panel_leichi.SetActive(tab == Thunder);
  if (tab == Thunder)
    MessageManger::Show("功能尚未开发完成");
  else
    AskForGuardian();  // also in the tab Trial, so that the player needn't wait in the tab Boss
  UpdateShow();
}

// `param1` contains the boss's state if the server has just sent it.
void MenPaiJinDiFinalPanel::OnUpdateShow(Any param1, Args) {
  if (param1.has_value())
    panel_boss->UpdateShow(Param<BossInfo>(param1));
  else
    panel_boss->ShowTimes();
  panel_jindi->UpdateShow();
}

}  // namespace

void RegisterForbiddenGround() {
  MyLauncher::Add<MenPaiJinDiFinalPanel>("NewMenPaiJinDiPanel", "门派禁地")
      .Alias("MenPaiJinDiFinalPanel");
}
