// The panels of strong bosses, who don't recover between fights: many players kill them together.

#include "config/boss.h"
#include "config/guide.h"
#include "config/monster.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/bosses/WorldBossPaihangPanel.h"
#include "features/bosses/ZhanDouJieSuanPanel.h"
#include "features/combat/Fights.h"
#include "features/mainscreen/DoufaPanel.h"
#include "features/teams/teams.h"
#include "player/records/PaihangItem.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "rules/realms.h"
#include "rules/teambosses.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Base class of these panels. Shows the boss, and when the player can attack him again.
class TeamBossPage : public Panel, public CatchesUp {
 public:
  using Panel::Show;
  void Show(const TocActorMultipleInstanceBossData& answer) {
    bossData = answer;
    Panel::Show();
  }

 protected:
  void CatchUp() override {
    if (Info()) Model().CTosActorMultipleInstanceBossData(bossData.fubenID, /*brefresh=*/false);
  }
  const MultipleInstanceBossFubenInfo* Info() const {
    return bossData.info ? &*bossData.info : nullptr;
  }
  // The bosses of a dungeon appear one after another. Returns the fight against the present one.
  const CombatPoint* Stage() const {
    const FubenData* dungeon = Tables().fubendata.Find(bossData.fubenID);
    const MapData* map = dungeon ? Tables().mapData.Find(dungeon->mapid) : nullptr;
    if (!Info() || !map || map->combatPointIDs.empty()) return nullptr;
    const int last = int(map->combatPointIDs.size()) - 1;
    return Tables().combatPoint.Find(
        map->combatPointIDs[size_t(std::clamp(Info()->fubenIndex, 0, last))]);
  }
  const Monster* Foe() const {
    const CombatPoint* stage = Stage();
    return stage && !stage->monsteridArray.empty() ? Tables().monster.Find(stage->monsteridArray[0])
                                                   : nullptr;
  }
  int SecondsToRest() const {
    if (!Info()) return 0;
    const int passed = Main::_instance->GetCurrentTime() - Info()->lastChallengeTime;
    return std::max(0, RestAfterTeamBoss(bossData.fubenID) - passed);
  }
  void OnSecond() override {
    const int left = SecondsToRest();
    tips.SetText(left > 0 ? fmt::format("{}秒后可挑战", left) : "");
  }
  Hindrance WhyNoFight() const {
    return [this] {
      return !Info() ? "首领尚未现身" : SecondsToRest() > 0 ? "挑战正在冷却中！" : "";
    };
  }
  static bool IsFree() { return Fights::CheckCurrentFight(CombatManner::DuorenFuben); }
  void AskForTeams() const {
    Model().CTosActorMultipleInstanceTeamData(bossData.fubenID, true, TeamFor::Dungeon).ShowMask();
  }

  // `awaited` is what the players wait for as long as there is no foe.
  void ShowFoe(const std::string& before, const std::string& words, const std::string& awaited) {
    const Monster* foe = Foe();
    if (!foe) return card->Clear(awaited + "尚未现身", awaited);
    card->Show(*foe, before + foe->name, words);
    card->SetHp(Info()->leftHP, static_cast<int64_t>(foe->hp));
  }
  void ShowGrade(int grade) const {
    for (int number = 1; number <= 4; ++number) grades[number].SetActive(number == grade);
  }

  Nested<BossCard> card{this, "boss"};
  Many<Image> grades{this, "grades/pinzhi01", 4};
  Label tips{this, "#tiaozhanTips"};

  TocActorMultipleInstanceBossData bossData;
};

// The panel of a boss that the player finds by talking to people on the world map.
class ZuDuiShouLingPanel final : public SinglePanel<ZuDuiShouLingPanel, TeamBossPage> {
 public:
  void UpdateShow() override;

 private:
  void OnSelfBtnClick();
  void OnZuduiBtnClick() {
    if (!IsFree()) return;
    AskForTeams();
    Hide();
  }

  Label mydmgText{this, "#mydmgText"};
  Label dmgrateText{this, "#dmgrateText"};
  Button paihangBtn{this, "#paihangBtn",
                    [this] {
                      if (Info() && Foe()) ShowDamageRanking(*Info(), Foe()->name + "-伤害排行");
                    },
                    "伤害排行"};
  Button selfBtn{this, "#selfBtn", &ZuDuiShouLingPanel::OnSelfBtnClick, "单人挑战", WhyNoFight()};
  Button zuduiBtn{this, "#zuduiBtn", &ZuDuiShouLingPanel::OnZuduiBtnClick, "组队挑战",
                  WhyNoFight()};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// Returns which of four pictures shows the strength of a boss. Later bosses are stronger.
int GradeOf(int index) {
  constexpr int firstOfNextGrade[] = {3, 5, 8};
  return 1 +
         int(std::ranges::count_if(firstOfNextGrade, [=](int first) { return index >= first; }));
}

// Shows the boss that teams fight together, and how much the player has harmed him.
void ZuDuiShouLingPanel::UpdateShow() {
  const CombatPoint* stage = Stage();
  std::string words = stage ? stage->desc : "";
  std::ranges::replace(words, '#', '\n');  // the table marks new lines like this
  ShowFoe(/*before=*/"", words, "组队首领");
  ShowGrade(Info() ? GradeOf(Info()->fubenIndex) : 0);
  const int64_t damage = Info() ? Info()->mydamage : 0;
  const double full = Foe() ? Foe()->hp : 0;
  mydmgText.SetText("我的伤害:" + ToolManager::NumShow(damage));
  dmgrateText.SetText("累计造成总气血伤害{:.2f}%",
                      full > 0 ? static_cast<double>(damage) / full * 100 : 0);
  OnSecond();  // shows how long the player must wait
}

// Attacks the boss without a team. The fight begins when the reply arrives. bKuafu is true because
// players of all servers fight against the same boss.
void ZuDuiShouLingPanel::OnSelfBtnClick() {
  constexpr int nobody = -1;
  if (IsFree())
    Model()
        .CTosFightDuoRenFuBen(nobody, /*fightIndex=*/0, /*bKuafu=*/true, bossData.fubenID,
                              TeamFor::Dungeon)
        .ShowMask();
}

// The panel of the ghost hunt (zhuogui). Teams catch one ghost after the other.
class ZhuoGuiPanel final : public SinglePanel<ZhuoGuiPanel, TeamBossPage> {
 public:
  void UpdateShow() override;
  // Also removes the callback that OnZuduiBtnClick has set, because only this panel needs it.
  void Hide() override {
    ZhanDouJieSuanPanel::zhandouCall = {};
    SinglePanel::Hide();
  }

 private:
  void OnCreate() override { UpdateOn({PropCouple::zhuoguittimes}); }
  void OnZuduiBtnClick();
  void OnShuaxinBtnClick();
  void OnHelpBtnClick();

  Label timsText{this, "InfoBg/#timsText"};
  Button paihangBtn{this, "#paihangBtn",
                    [this] {
                      if (Info()) ShowDamageRanking(*Info(), "钟馗捉鬼(跨服)-伤害排行");
                    },
                    "伤害排行"};
  Button shuaxinBtn{this, "#shuaxinBtn", &ZhuoGuiPanel::OnShuaxinBtnClick, "天眼通符"};
  Button zuduiBtn{this, "#zuduiBtn", &ZhuoGuiPanel::OnZuduiBtnClick, "组队捉鬼",
                  [why = WhyNoFight()] {
                    const bool isTooWeak = Player().jingjieLevel < GreatRealm::infantSoul;
                    return isTooWeak ? "元婴期方可参与捉鬼玩法！" : why();
                  }};
  Button helpBtn{this, "#helpBtn", &ZhuoGuiPanel::OnHelpBtnClick, "玩法说明"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// In a ghost's description, '#' separates the paragraphs. Draws a line below the first paragraph.
std::string StoryOf(std::string desc) {
  const size_t endOfFirst = std::min(desc.find('#'), desc.size());
  desc.insert(endOfFirst, "\n——————————————");
  std::ranges::replace(desc, '#', '\n');
  return desc;
}

// Shows the ghost that the player hunts now, and how many more bring him rewards. Their number is
// reset on Mondays, and on the weekday secondResetWeekday.
void ZhuoGuiPanel::UpdateShow() {
  const CombatPoint* stage = Stage();
  std::string hour;  // such as 子时一刻, in front of the name
  if (Info() && Info()->times.size() >= 2)
    hour = ToolManager::GetShiKe(/*shi=*/Info()->times[0], /*ke=*/Info()->times[1]);
  ShowFoe(hour, stage ? StoryOf(stage->desc) : "", "鬼怪");
  ShowGrade(Info() ? Info()->quality : 0);
  timsText.SetText("剩余捉鬼次数：{}\n次数每周一、{}刷新，获得击杀奖励才会扣除次数。",
                   rewardedGhostsPerPeriod - Player().zhuoguittimes,
                   ToolManager::GetNumCN(secondResetWeekday));
  OnSecond();  // shows how long the player must wait
}

// Lists the teams that hunt ghosts.
void ZhuoGuiPanel::OnZuduiBtnClick() {
  if (!IsFree()) return;
  AskForTeams();
  // Runs after the next fight, and requests the new state of the ghost that this panel shows.
  ZhanDouJieSuanPanel::zhandouCall = {this, [this] {
                                        if (IsShown()) DoufaPanel::Instance().OnZhuoGui();
                                      }};
}

// Asks whether the player wants to pay for a charm (天眼通符) that takes him to another ghost.
void ZhuoGuiPanel::OnShuaxinBtnClick() {
  if (!Cost().Diamond(anotherGhostPrice).CanPay()) return;
  SureDialoguePanel::Show(
      "天眼通符",
      fmt::format("是否愿意花费{}灵石请一张天眼通符，传送自己到一个随机的鬼怪面前？",
                  anotherGhostPrice),
      "tianyantong");
}

void ZhuoGuiPanel::OnHelpBtnClick() {
  HelpPanel::Instance().Show("钟馗捉鬼", "zhuogui", HelpTextLoadType::HelpTextPath);
}

}  // namespace

// Shows which players have harmed the boss most, and the player's own place among them.
void ShowDamageRanking(const MultipleInstanceBossFubenInfo& boss, const std::string& title) {
  std::vector<PaihangItem> places(boss.rankInfos.size());
  for (size_t i = 0; i < places.size(); ++i) places[i].SetPaihangItem(boss.rankInfos[i]);
  const auto own = std::ranges::find(places, Player().actorKey(), &PaihangItem::key);
  const int place = own == places.end() ? notRanked : own->pos;
  WorldBossPaihangPanel& ranking = WorldBossPaihangPanel::Instance();
  ranking.SetDmagedPaihangInfo(std::move(places), place, boss.mydamage, title);
  ranking.Show();
}

// Shows a boss whom teams fight. Ghosts have a page of their own.
void LogicModel::STocActorMultipleInstanceBossData(const TocActorMultipleInstanceBossData& reply) {
  if (reply.fubenID == ghostHunt) return ZhuoGuiPanel::Instance().Show(reply);
  if (reply.info) ZuDuiShouLingPanel::Instance().Show(reply);
}

void RegisterTeamBosses() {
  MyLauncher::Add<ZuDuiShouLingPanel>("ZuDuiShouLingPanel", "组队首领");
  MyLauncher::Add<ZhuoGuiPanel>("ZhuoGuiPanel", "捉鬼");
  // The player has confirmed that he buys the charm which takes him to another ghost.
  SureDialoguePanel::AddAction("tianyantong", [] {
    if (Cost().Diamond(anotherGhostPrice).CanPay())
      Model().CTosActorMultipleInstanceBossData(ghostHunt, /*brefresh=*/true);
  });
}
