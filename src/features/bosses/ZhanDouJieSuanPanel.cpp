#include "features/bosses/ZhanDouJieSuanPanel.h"

#include <algorithm>
#include <span>

#include "config/boss.h"
#include "config/ruinsrows.h"
#include "core/ToolManager.h"
#include "engine/Layout.h"
#include "features/combat/rewardtexts.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::string HeadingOfBoss(int id) {
  const BossData* boss = Tables().bossData.Find(id);
  return boss ? "挑战" + boss->name : "";
}

// For a team, fubenid can be the id of a place in the ruins, a dungeon or a boss.
std::string HeadingOf(const TocFightDuoRenFuBen& fight) {
  const int id = fight.fightInfo->fubenid;
  if (fight.fubenTypeFlag == TeamFor::Ruins) {
    const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(id);
    return ruin ? "挑战" + ruin->name : "";
  }
  const FubenData* dungeon = Tables().fubendata.Find(id);
  return dungeon ? "挑战" + dungeon->name : HeadingOfBoss(id);
}

void AddItems(std::string& text, const TocFightReward& reward) {
  for (const std::string& line : WonItems(reward.itemRewards)) text += line + "\n";
  for (const std::string& line : SoldItems(reward.sellItems)) text += line + "\n";
}

// Adds up the rewards of all fights in a dungeon. Other gains don't occur there, or aren't shown.
Maybe<TocFightReward> Sum(const std::vector<TocFightReward>& fights) {
  if (fights.empty()) return {};
  TocFightReward sum = fights[0];
  for (const TocFightReward& more : std::span(fights).subspan(1)) {
    sum.charExp1 += more.charExp1;
    std::ranges::copy(more.itemRewards, std::back_inserter(sum.itemRewards));
    std::ranges::copy(more.sellItems, std::back_inserter(sum.sellItems));
    if (!more.props) continue;
    // propTypes says which of these gains the text names.
    if (!sum.props) sum.props = ActorProps{.propTypes = more.props->propTypes};
    sum.props->Exp += more.props->Exp;
    sum.props->Coin += more.props->Coin;
    sum.props->JingjieCurrentXiuwei += more.props->JingjieCurrentXiuwei;
    sum.props->MenpaiGongxian += more.props->MenpaiGongxian;
  }
  return sum;
}

}  // namespace

// Adds the result of a fight (param2) below those that the panel shows already.
void ZhanDouJieSuanPanel::OnShow(Any param1, Any param2, Args) {
  const float heightOfEarlierResults = text.empty() ? 0 : textInfo.Object().Size().y;
  constexpr int secondsUntilClosing = 5;
  time = secondsUntilClosing;
  TextTime.SetText("继续({})", time);
  type = Param<int>(param1);
  if (const auto* fight = std::any_cast<TocChallengeBoss>(&param2))
    TellBoss(*fight);
  else if (const auto* dungeon = std::any_cast<TocFightDuoRenFuBen>(&param2))
    TellDungeon(*dungeon);
  textInfo.SetText(text);
  // Scrolls down to the new result.
  view.Object().GetOrAdd<Layout>().SetShift({0, heightOfEarlierResults});
}

void ZhanDouJieSuanPanel::TellBoss(const TocChallengeBoss& fight) {
  const int64_t damage = fight.fightInfos ? fight.fightInfos->curDmg : 0;
  const bool isWon = fight.fightRewards && fight.fightRewards->IsSuccess;
  Tell(HeadingOfBoss(fight.bossID), damage, fight.fightRewards, fight.canyuRewards, isWon);
}

// Shows the result of a team's fights in a dungeon. The team must have won all of them.
void ZhanDouJieSuanPanel::TellDungeon(const TocFightDuoRenFuBen& dungeon) {
  if (!dungeon.fightInfo) return;
  Model().isFightingDuorenFuben = false;
  const TocFightFuBen& all = *dungeon.fightInfo;
  fought = {all.fubenid, dungeon.bKuaFu, dungeon.fubenTypeFlag};  // for ReturnToTeams
  const bool isWon =
      !all.fightInfos.empty() && std::ranges::all_of(all.fightInfos, &TocFight::IsSuccess);
  Tell(HeadingOf(dungeon), /*damage=*/0, Sum(all.fightRewards), all.paramRewards, isWon);
}

// `reward` is for the victory, and `taking` for taking part in the fight.
void ZhanDouJieSuanPanel::Tell(const std::string& heading, int64_t damage,
                               const Maybe<TocFightReward>& reward,
                               const Maybe<TocFightReward>& taking, bool isWon) {
  if (!text.empty()) text += "\n\n";
  text += heading;
  if (damage != 0) text += "\n造成伤害 " + ToolManager::NumShow(damage) + "\n";
  text += "\n";
  if (reward && reward->IsSuccess) {
    text += ToolManager::GetRewardSourceStr(*reward) + "\n";
    AddItems(text, *reward);
  }
  if (taking) {
    if (const std::string line = TakingPartStr(*taking); !line.empty()) text += line + "\n";
    AddItems(text, *taking);
  } else if (isWon && type != boss) {
    text += helpedForNothing + std::string("\n");
  }
  text += isWon ? "\n战斗胜利" : "\n战斗失败";
}

void ZhanDouJieSuanPanel::OnHide(Any) {
  text.clear();
  zhandouCall = {};
}

// Counts the seconds (time) until the panel closes by itself.
void ZhanDouJieSuanPanel::OnSecond() {
  if (time < 1) return;
  --time;
  TextTime.SetText("继续({})", time);
  if (time > 0) return;
  if (type == teamInRoom)
    ReturnToTeams();
  else
    Hide();
}

// Closes this panel, and lists the teams, so that the player can fight again. `zhandouCall` updates
// the panel behind this one, also after the next fight.
void ZhanDouJieSuanPanel::ReturnToTeams() {
  zhandouCall();
  Model().CTosActorMultipleInstanceTeamData(fought.dungeon, fought.isAcross, fought.flag);
  const Callback<> afterNextFight = zhandouCall;
  Hide();  // removes zhandouCall
  zhandouCall = afterNextFight;
}

void ZhanDouJieSuanPanel::OnButton_BtnLeaveClick() {
  const Callback<> follow = zhandouCall;
  Hide();
  follow();
}
