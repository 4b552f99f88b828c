#include "features/mainscreen/DoufaPanel.h"

#include "config/cultivationrows.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "player/CharacterData.h"
#include "protocol/marriage.h"
#include "ui/MenuBtn.h"
#include "ui/screen.h"

namespace {

constexpr int contestLevel = 45;
constexpr int ghostRealm = 55, trialRealm = 28;
constexpr int ghostDungeon = 14002;

int MainLevel() {
  const auto& character = Player().character01;
  return character ? character->lv : 0;
}

// Each thirty levels meet a demon of their own; beginners have one, too.
int DemonOf(int level) {
  if (level < 60) return 3004;
  return 3001 + std::min((level - 60) / 30, 3) + (level >= 150);
}

// The ring contest fights in bands of thirty levels.
int BandOf(int level) {
  return level >= contestLevel && level < 165 ? (level - contestLevel) / 30 + 1 : 0;
}

// What the ring contest is at during a week. Its days change at six.
enum class Contest { SignUp, Rankings, Finals };

Contest ContestAt(const DateTime& now, bool isSignedUp) {
  const int day = (now.DayOfWeek() + (now.hour < 6 ? 6 : 0)) % 7;  // of the game
  if (day == 0 || day == 6) return Contest::Finals;
  const bool isOver = day >= 3;
  return isOver && isSignedUp ? Contest::Rankings : Contest::SignUp;
}

}  // namespace

void DoufaPanel::OnCreate() {
  UpdateOn({PlayerChange::FriendRequests});
}

void DoufaPanel::UpdateShow() {
  const bool isReviewed = Player().CheckAppStoreShenhe();
  for (const Button* button : {&shituBtn, &haoyouBtn, &fuqiBtn, &ernvBtn, &dramaBtn05, &dramaBtn06})
    button->SetActive(!isReviewed);
  dramaBtn07.SetActive(isReviewed);
  xianBg.SetActive(Player().XianFanMapFlag == 1);
  tipsHaoyouBtn.SetActive(!Player().requestMakeFriendInfoDic.empty());
}

void DoufaPanel::OnCloseBtnClick() {
  Hide();
  MenuBtn::OnHomeBtnClick();
}

void DoufaPanel::OnTumoPanelClick() {
  Model().CTosActorWorldBossData({DemonOf(MainLevel())});
}

void DoufaPanel::OnShenFaZhePKPanel() {
  Model().CTosGetZhiWeiFightInfo();
}

void DoufaPanel::OnLeiTaiBaoMing() {
  if (MainLevel() < contestLevel) return MessageManger::Show("45级以上方可参与！");
  const DateTime now = Main::_instance->GetGameServerTimeDateTime();
  LogicModel& model = *LogicModel::Instance;
  switch (ContestAt(now, Player().LeiTaiApply == 1)) {
    case Contest::SignUp:
      model.CTosLeiTaiSaiOP(3, {}, 0, std::vector<int32_t>(5));
      return MyLauncher::Show("LeiTaiBaoMingPanel");
    case Contest::Rankings:
      model.CTosGetLeiTaiSaiRankData(BandOf(MainLevel()));
      return;
    case Contest::Finals:
      if (now.hour == 6 && now.second <= 9) return MessageManger::Show("仙道大会结算中");
      model.CTosUpdateLeiTaiSaiAllInfos(BandOf(MainLevel()), Player().LeiTaiFall);
  }
}

void DoufaPanel::OnZhuoGui() {
  if (Player().jingjieLevel < ghostRealm) return MessageManger::Show("合体期方可参与该玩法！");
  Model().CTosActorMultipleInstanceBossData(ghostDungeon, false);
}

void DoufaPanel::OnWuJinShiLian() {
  if (Player().jingjieLevel >= trialRealm) return MyLauncher::Show("WuJianLianYuPanel");
  const JingJieData* realm = Tables().jingJieData.Find(trialRealm);
  MessageManger::Show("境界不足" + (realm ? realm->name : ""));
}

void DoufaPanel::OnFengShenBang() {
  if (MainLevel() < contestLevel)
    return MessageManger::Show("道友，玩家等级达到45级开放封神榜系统");
  MyLauncher::BaseCreatorShow("FengShenBangPanel");
}

void DoufaPanel::OnernvBtnClick() {
  const auto& children = Player().children;
  if (!children || children->index < 1) return MessageManger::Show("你当前没有子女！");
  MyLauncher::Show("ZiNvPanel");
}
