// After a fight, these functions return the player to the panel where he started it.

#include "config/home.h"
#include "features/combat/UIAction.h"
#include "features/mainscreen/DoufaPanel.h"
#include "features/mainscreen/HomePanel.h"
#include "features/mainscreen/mainscreen.h"
#include "features/teams/expedition.h"
#include "player/records/YiJiTeamData.h"
#include "player/records/palacerecords.h"
#include "player/state/Find.h"
#include "rules/palace.h"
#include "ui/MenuBtn.h"
#include "ui/screen.h"

namespace {

// Opens the home page. Then calls `open`, the function of a button there, which opens another page.
template <void (HomePanel::*open)()>
void ToHome(const std::any&, Callback<>&) {
  MenuBtn::OnHomeClick();
  (HomePanel::Instance().*open)();
}

template <void (DoufaPanel::*open)()>
void ToDoufa(const std::any& param, Callback<>& event) {
  ToHome<&HomePanel::OnDoufaBtnClick>(param, event);
  (DoufaPanel::Instance().*open)();
}

// After a fight in the sect's forbidden ground (jindi), opens the page of the sect. Then `event`
// opens the forbidden ground above it. Without an `event`, the player stays where he is.
void ToMenPaiJinDi(const std::any&, Callback<>& event) {
  if (!event || MyLauncher::isShow("NewMenPaiJinDiPanel")) return;
  MenuBtn::OnHomeClick();
  HomePanel::Instance().OnMenpaiBtnClick();
}

bool IsLeft(const char* uiName) {
  const Panel* panel = MyUiManger::GetUI(uiName);
  return panel && !panel->IsShown();
}

void ToWuJinShiLian(const std::any& param, Callback<>& event) {
  if (IsLeft("WuJianLianYuPanel")) ToHome<&HomePanel::OnDoufaBtnClick>(param, event);
}

// After a fight in a tower of the palace, opens the panel of this tower. Without a `tower`, it was
// the one in the Hall of Immortals (万仙楼), which has a panel of its own.
void ToPalaceTower(const std::any& tower, Callback<>&) {
  MenuBtn::OnHomeClick();
  MyLauncher::Show("JianZaoPanel");
  if (tower.has_value()) return MyLauncher::BaseCreatorShow("ChallengeCommonPanel", tower);
  const auto hall = Find(Player().palace->JianZaoInfos, Building::Immortals);
  if (!hall) return;
  const std::string& panel = Tables().jianzaodata[Building::Immortals].param2;
  MyLauncher::BaseCreatorShow(panel, hall);
}

void ToTanSuoYiJi(const std::any&, Callback<>&) {
  const auto& team = Player().multipleInstanceTeamData;
  if (!team || !IsLeft("YiJiTanXianPanel")) return;
  YiJiTanXianPanel::Instance().Show();
  YiJiTanXianPanel::Instance().OpenPoint(team->curPoint);
}

void ToChallenge(const std::any& param, Callback<>&) {
  if (!param.has_value()) return;
  MyLauncher::Show("WorldMapPanel");
  MyLauncher::BaseCreatorShow("ChallengeSinglePanel", param);
}

}  // namespace

// After a fight, the player returns to the page where he started it. Says how, for each such page.
void RegisterRoutes() {
  using enum UIActionPanelCallType;
  UIAction::AddRoute(MenPaiJinDi, ToMenPaiJinDi);
  UIAction::AddRoute(HomeChallenge, ToHome<&HomePanel::OnTiaozhanBtnClick>);
  UIAction::AddRoute(XJ_HomeChallenge, ToPalaceTower);
  UIAction::AddRoute(HomeFuBen, ToHome<&HomePanel::OnFubenBtnClick>);
  UIAction::AddRoute(HomeDuoRenFuBen, ToDoufa<&DoufaPanel::OnDuorenFubenBtnClick>);
  UIAction::AddRoute(TanSuoYiJi, ToTanSuoYiJi);
  UIAction::AddRoute(WuJinShiLian, ToWuJinShiLian);
  UIAction::AddRoute(DongFa, ToHome<&HomePanel::OnDoufaBtnClick>);
  UIAction::AddRoute(YuanZhuBoss, ToDoufa<&DoufaPanel::OnyuanzhuMenuBtnClick>);
  UIAction::AddRoute(BackSingleChallenge, ToChallenge);
}
