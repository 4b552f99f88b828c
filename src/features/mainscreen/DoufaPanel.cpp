#include "features/mainscreen/DoufaPanel.h"

#include "config/trial.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "features/contests/week.h"
#include "player/CharacterData.h"
#include "player/terms.h"
#include "player/worlds.h"
#include "protocol/marriage.h"
#include "protocol/operations.h"
#include "rules/contest.h"
#include "rules/days.h"
#include "rules/demons.h"
#include "rules/ladder.h"
#include "rules/teambosses.h"
#include "ui/MenuBtn.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

namespace {

constexpr int ghostRealm = 55;

int MainLevel() {
  const auto& character = Player().character01;
  return character ? character->lv : 0;
}

// In the first ten minutes of a day, the server computes the results of the weekly contest.
bool IsSettlingContest() {
  const DateTime now = Main::_instance->GetGameServerTimeDateTime();
  return now.hour == dawn && now.minute < 10;
}

}  // namespace

void DoufaPanel::OnCreate() {
  contest.SetText("每周擂台，{}级", firstContestLevel);
  ghosts.SetText("{}期", ToolManager::GetBigJingJieStr(ghostRealm));
  ladder.SetText("天下排名，{}级", levelForLadder);
}

void DoufaPanel::UpdateShow() {
  const bool isReviewed = Player().CheckAppStoreShenhe();
  SetAllActive({&shituBtn, &haoyouBtn, &fuqiBtn, &ernvBtn, &dramaBtn05, &dramaBtn06}, !isReviewed);
  dramaBtn07.SetActive(isReviewed);
  xianBg.SetActive(IsInImmortalWorld());
}

void DoufaPanel::OnCloseBtnClick() {
  Hide();
  MenuBtn::OnHomeBtnClick();
}

void DoufaPanel::OnTumoPanelClick() {
  Model().CTosActorWorldBossData({Demons::ForLevel(MainLevel())});
}

void DoufaPanel::OnShenFaZhePKPanel() {
  Model().CTosGetZhiWeiFightInfo();
}

// Opens the page of the weekly contest that fits its present stage: the finals, the challenges, or
// the sign-up. The first two pages open when the server has sent what they show.
void DoufaPanel::OnLeiTaiBaoMing() {
  const ContestWeek week = ThisContestWeek();
  if (week.HasFinals()) {
    if (IsSettlingContest()) return MessageManger::Show("仙道大会结算中");
    const int thisContest = Player().LeiTaiFall;  // its number
    Model().CTosUpdateLeiTaiSaiAllInfos(ContestListIn(thisContest), thisContest);
    return;
  }
  const bool hasEntered = Player().LeiTaiApply == 1;
  if (week.HasChallenges() && hasEntered) {
    Model().CTosGetLeiTaiSaiRankData(ContestList());
  } else {
    const std::vector<int32_t> noParams(5);  // the server expects five, which only bets use
    Model().CTosLeiTaiSaiOP(ContestOp::AskForOwn, {}, /*param=*/0, noParams);
    MyLauncher::Show("LeiTaiBaoMingPanel");
  }
}

void DoufaPanel::OnZhuoGui() {
  Model().CTosActorMultipleInstanceBossData(ghostHunt, /*brefresh=*/false);
}

std::string DoufaPanel::WhyNoContest() {
  if (MainLevel() >= firstContestLevel) return "";
  return fmt::format("{}级以上方可参与！", firstContestLevel);
}

std::string DoufaPanel::WhyNoLadder() {
  if (MainLevel() >= levelForLadder) return "";
  return fmt::format("道友，玩家等级达到{}级开放封神榜系统", levelForLadder);
}

std::string DoufaPanel::WhyNoGhosts() {
  if (Player().jingjieLevel >= ghostRealm) return "";
  return fmt::format("{}期方可参与该玩法！", ToolManager::GetBigJingJieStr(ghostRealm));
}

std::string DoufaPanel::WhyNoTrial() {
  const int first = Tables().WuJinShiLianAddAttributes[1].jingjiemin;
  return Player().jingjieLevel < first ? "境界不足" + ToolManager::RealmName(first) : "";
}

std::string DoufaPanel::WhyNoChildren() {
  return Player().children && Player().children->index >= 1 ? "" : "你当前没有子女！";
}
