#include "features/bosses/ZhanDouJieSuanPanel.h"

#include <algorithm>
#include <span>

#include "config/boss.h"
#include "config/csvmanager.h"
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

enum Kind { Boss = 1, TeamDungeon = 2, LateTeamDungeon = 3 };

std::string NameOfBoss(int id) {
  const BossData* boss = Tables().bossData.Find(id);
  return boss ? "挑战" + boss->name : "";
}

std::string NameOf(const TocFightDuoRenFuBen& fight) {
  const int id = fight.fightInfo->fubenid;
  if (fight.fubenTypeFlag == TeamFor::Ruins) {
    const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(id);
    return ruin ? "挑战" + ruin->name : "";
  }
  const FubenData* dungeon = Tables().fubendata.Find(id);
  return dungeon ? "挑战" + dungeon->name : NameOfBoss(id);
}

void AddItems(std::string& text, const TocFightReward& reward) {
  for (const std::string& line : WonItems(reward.itemRewards)) text += line + "\n";
  for (const std::string& line : SoldItems(reward.sellItems)) text += line + "\n";
}

Maybe<TocFightReward> Sum(const std::vector<TocFightReward>& fights) {
  if (fights.empty()) return {};
  TocFightReward sum = fights[0];
  for (const TocFightReward& more : std::span(fights).subspan(1)) {
    sum.charExp1 += more.charExp1;
    std::ranges::copy(more.itemRewards, std::back_inserter(sum.itemRewards));
    std::ranges::copy(more.sellItems, std::back_inserter(sum.sellItems));
    if (!sum.props || !more.props) continue;
    for (const auto value :
         {&ActorProps::Exp, &ActorProps::Coin, &ActorProps::JingjieCurrentXiuwei})
      (*sum.props).*value += (*more.props).*value;
    sum.props->MenpaiGongxian += more.props->MenpaiGongxian;
  }
  return sum;
}

}  // namespace

void ZhanDouJieSuanPanel::OnShow(Any param1, Any param2, Args) {
  const float above = text.empty() ? 0 : textInfo.Object().Size().y;
  time = 5;
  TextTime.SetText("继续({})", time);
  type = Param<int>(param1);
  if (const auto* fight = std::any_cast<TocChallengeBoss>(&param2)) {
    Tell(NameOfBoss(fight->bossID), fight->fightInfos ? fight->fightInfos->curDmg : 0,
         fight->fightRewards, fight->canyuRewards,
         fight->fightRewards && fight->fightRewards->IsSuccess);
  } else if (const auto* dungeon = std::any_cast<TocFightDuoRenFuBen>(&param2);
             dungeon && dungeon->fightInfo) {
    Model().isFightingDuorenFuben = false;
    const auto& all = *dungeon->fightInfo;
    askAgain = {all.fubenid, dungeon->bKuaFu, dungeon->fubenTypeFlag};
    Tell(NameOf(*dungeon), 0, Sum(all.fightRewards), all.paramRewards,
         !all.fightInfos.empty() && std::ranges::all_of(all.fightInfos, &TocFight::IsSuccess));
  }
  textInfo.SetText(text);
  // Scrolls down to the new result, because earlier results may stand above it.
  view.Object().GetOrAdd<Layout>().SetShift({0, above});
}

// Adds the result of a fight below the results that the panel already shows. `reward` is for the
// victory, and `taking` for taking part in the fight.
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
  } else if (isWon && type != Boss) {
    text += helpedForNothing + std::string("\n");
  }
  text += isWon ? "\n战斗胜利" : "\n战斗失败";
}

void ZhanDouJieSuanPanel::OnHide(Any) {
  text.clear();
  if (!keepsCall) zhandouCall = {};
  keepsCall = false;
}

void ZhanDouJieSuanPanel::OnSecond() {
  if (time < 1) return;
  --time;
  TextTime.SetText("继续({})", time);
  if (time > 0) return;
  if (type == TeamDungeon) {
    zhandouCall();  // updates the panel behind the list of teams
    Model().CTosActorMultipleInstanceTeamData(askAgain.dungeon, askAgain.isAcross, askAgain.flag);
    keepsCall = true;
  }
  Hide();
}

void ZhanDouJieSuanPanel::OnButton_BtnLeaveClick() {
  const Callback<> follow = zhandouCall;
  Hide();
  follow();
}
