// Two panels: one with six towers, and one with the weekly ranking of a tower.

#include "config/boss.h"
#include "config/monster.h"
#include "core/TextManager.h"
#include "features/bosses/attack.h"
#include "features/combat/Fights.h"
#include "features/dungeons/TowerButtons.h"
#include "features/dungeons/dungeons.h"
#include "net/Answers.h"
#include "protocol/task.h"
#include "ui/CatchesUp.h"
#include "ui/RankingPanel.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using GameServerMessage::TocGetRankInfo;

namespace {

// Writes a line such as 当前排名：第3名. What it is about is dimmed, so that the value stands out.
std::string Line(std::string_view about, std::string_view value) {
  return TextManager::SetColor(fmt::format("{}：", about), "8A7B66").append(value);
}

// The panel of six towers, in which the player fights his way up from floor to floor.
class TiaozhanPanel final : public SinglePanel<TiaozhanPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    for (int i = 0; i < homeTowers; ++i)
      if (const ChallengeData* row = Tables().challengeData.Find(i + 1))
        towers[static_cast<size_t>(i)].SetText(row->name);
    UpdateOn({PlayerChange::Challenge});
  }
  std::string WhyNoFight() const {
    const int needed = levelsOfHomeTowers[towers.Chosen()];
    return MainLevel() < needed ? fmt::format("该活动{}级开放", needed) : Tower().WhyNoFight();
  }
  void UpdateShowRankInfo() const;
  FloorChallenge Tower() const { return FloorChallenge(towers.Chosen() + 1); }

  Choice towers{this,
                {{"ChooseToggle/Toggle01", "试剑塔"},
                 {"ChooseToggle/Toggle02", "囚妖塔"},
                 {"ChooseToggle/Toggle03", "通天路"},
                 {"ChooseToggle/Toggle04", "无间路"},
                 {"ChooseToggle/Toggle05", "炼心阶"},
                 {"ChooseToggle/Toggle06", "问天台"}},
                &TiaozhanPanel::UpdateShow};
  Image view{this, "infoBg/view"};
  Label nameText{this, "infoBg/nameText"};
  Label infoText{this, "infoBg/lines/infoText"};
  Label paimingText{this, "infoBg/lines/paimingText"};
  Label descText{this, "infoBg/descText"};
  Nested<TowerButtons> keys{this, "keys"};
  Button tiaozhanBtn{this, "tiaozhanBtn",
                     [this] { Tower().Fight().Watch(UIActionPanelCallType::HomeChallenge); },
                     "挑战", &TiaozhanPanel::WhyNoFight};
};

// Shows the chosen tower, how far the player has climbed it, and the rewards of its next floor.
void TiaozhanPanel::UpdateShow() {
  const FloorChallenge tower = Tower();
  if (!tower.Exists()) return;
  const ChallengeData& row = tower.Row();
  const CombatPoint& point = tower.NextPoint();
  view.SetPicture("banner " + row.name);
  nameText.SetText(row.name);
  const std::string floor = fmt::format("{}/{}层", tower.State().currentFloor, row.floorMax);
  infoText.SetText("{}\n{}\n{}\n{}", Line("历史最高层数", tower.BestText()),
                   Line("当前层数", floor), Line("首通奖励", point.desc02),
                   Line("挑战奖励", point.desc));
  descText.SetText("玩法描述：" + row.desc);
  keys->Show(tower);
  UpdateShowRankInfo();
}

// Shows the player's place in this week's ranking for the tower, and who leads it.
void TiaozhanPanel::UpdateShowRankInfo() const {
  const FloorChallenge tower = Tower();
  const ChallengeNumberOneRankInfo& ranking = tower.Ranking();
  const int place = tower.Place();
  std::string own = "未上榜", reward = "无奖励", leader = "榜上无人";
  if (place < notRanked) {
    own = fmt::format("第{}名", place);
    reward = RankRewardOf(static_cast<int>(ranking.type), place);
  }
  if (!ranking.firstName.empty())
    leader = Line("榜上有名", PlainText(ranking.firstName) + "（第1名）");
  paimingText.SetText("{}\n{}\n{}\n{}", Line("本周累计挑战", tower.WeekText()),
                      Line("当前排名", own), Line("排名奖励", reward), leader);
}

// The ranking of who has climbed most floors of a tower this week.
class TiaozhanPaihangPanel final : public SinglePanel<TiaozhanPaihangPanel, RankingPanel>,
                                   public CatchesUp {
 public:
  void Show(const TocGetRankInfo& reply);

 private:
  using Panel::Show;
  void CatchUp() override { tower.AskRanking(); }  // on Mondays, a new ranking begins

  FloorChallenge tower{0};
};

void TiaozhanPaihangPanel::Show(const TocGetRankInfo& reply) {
  std::vector<PaihangItem> places(std::min(reply.rankDatas.size(), reply.viewInfos.size()));
  for (size_t i = 0; i < places.size(); ++i)
    places[i].SetPaihangItem(reply.rankDatas[i], reply.viewInfos[i]);
  const int type = static_cast<int>(reply.type);
  tower = FloorChallenge(TowerOfRanking(type, reply.rankRootType));
  const int own = PlaceOf(Player().actorID, places);
  staysOnPage = IsShown();  // CatchUp has requested the list again
  SetTitle(tower.Exists() ? tower.Row().name + "排行" : "排行");
  const int floors = tower.State().weekTotalFloor;  // 0 if the client doesn't know the tower
  SetRanks(std::move(places), type, own, fmt::format("本周层数：{}", floors));
  Panel::Show();
}

}  // namespace

void RegisterHomeTowers() {
  MyLauncher::Add<TiaozhanPanel>("TiaozhanPanel", "挑战");
  MyLauncher::Add<TiaozhanPaihangPanel>("TiaozhanPaihangPanel").LooksLike("WorldBossPaihangPanel");
  using namespace GameServerMessage;
  Answers<TocGetRankInfo>::OnRange(
      VQRANKTYPE_CHALLENGE1, VQRANKTYPE_CHALLENGE7, [](const TocGetRankInfo& reply) {
        Notifier::Notify(PlayerChange::Challenge);  // for panels that show the player's place
        TiaozhanPaihangPanel::Instance().Show(reply);
      });
}
