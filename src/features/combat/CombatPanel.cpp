#include "features/combat/CombatPanel.h"

#include "core/AudioSourceManager.h"
#include "core/Bootstrap.h"
#include "features/combat/combatlog.h"
#include "features/guide/YinDaoManager.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "features/social/ChatBox.h"
#include "features/social/social.h"
#include "player/LocalCacheData.h"
#include "player/worlds.h"
#include "ui/MenuBtn.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using enum CombatManner;

namespace {

// Until the player has reached this map, he must wait ten seconds before he can flee from a fight.
constexpr int firstMapWithEscape = 1031, secondsToEscape = 10;
constexpr const char* escapeQuestion = "Escape";

std::string BossCaption(int bossesLeft) {
  if (Adventure::Manner() != FightBoss) return "挑战首领";
  return bossesLeft < 0 ? "连续挑战" : fmt::format("({})取消", bossesLeft);
}

}  // namespace

// Connects `adventure`, which decides what the party fights, with `replay`, which shows the fights.
void CombatPanel::OnCreate() {
  UpdateOn({VQPROPTYPE_SAODANGBUYTIMES, VQPROPTYPE_VIPLV});
  log.Object().GetOrAdd<CombatInfoTextShow>();
  adventure = &Object().Add<Adventure>();
  adventure->changed.Add({this, &CombatPanel::UpdateShow});
  adventure->showFight = {this, [this](Shared<CombatInfo> record) {
                            replay->SetCombatMode(adventure->Mode());
                            replay->SetCombatShowStart(std::move(record));
                          }};
  adventure->stopReplay = {this, [this] { replay->SetEscapeInCobatUIShow(); }};
  adventure->skipReplay = {this, [this] { replay->SkipCombatShowResult(); }};
  replay->finished = {this,
                      [this](const Shared<CombatInfo>& fight) { adventure->OnReplayed(fight); }};
  teamShow.Object().GetOrAdd<TeamShow>();
  chatShow.Object().GetOrAdd<ChatShow>();
  menPaiChatShow.Object().GetOrAdd<MenPaiChatShow>();
  Notifier::Reg(SocialChange::Chats, {this, &CombatPanel::UpdateShowTips});
  AddGuides();
}

// Lets the tutorial point at these buttons. It knows each of them by a key. Not every key fits its
// button: YaoQing (invite), for example, is the button of the tribulation.
void CombatPanel::AddGuides() {
  const auto guide = [this](YinDaoBtnName key, const Button& button, auto action) {
    YinDaoManager::AddYingDaoBtn(key, button, {this, action});
  };
  guide(YinDaoBtnName::TiaoZhanShouLing, fightBossBtn, Fights::OnFightBossBtnClick);
  guide(YinDaoBtnName::KuaiSuZhanDou, saodangBtn,
        [] { Fights::OnSaodangBtnClick(/*cost=*/0, /*isSure=*/true); });
  guide(YinDaoBtnName::QieHuanMap, changeMapBtn, &CombatPanel::OnChangeMapBtnClick);
  guide(YinDaoBtnName::TanSuoMap, tansuoInfoBtn, &CombatPanel::OnTansuoInfoBtnClick);
  guide(YinDaoBtnName::YeWaiShouLing, chatBtn, &CombatPanel::OnChatBtnClick);
  guide(YinDaoBtnName::YaoQing, dujieInfoBtn, &CombatPanel::OnDujieInfoBtnClick);
  guide(YinDaoBtnName::KuaFu, dongfuInfoBtn, &CombatPanel::OnDongfuInfoBtnClick);
}

// Fits the page to the screen, and shows its first tab.
void CombatPanel::OnFirstFrame() {
  // On a tall screen, the fight stays at the top. The log and the buttons fill the rest.
  constexpr int atTop = 1, fillsScreen = 0;
  Bootstrap::SetWindowHeight(replay.Object(), atTop);
  Bootstrap::SetWindowHeight(combatPanelUI.Object(), fillsScreen);
  PaintGround();
  OnBattleInfoShowBtnClick();             // as if the player had chosen the tab with the log
  UpdateShowXianJieOrRenJianForChange();  // shows the buttons for the mortal or the immortal world
  // Hides the button with advice for beginners (mengxin) if the player has chosen that.
  CloseMengXinBtn(LocalCacheData::Is_CloseMengXinBtn);
}

void CombatPanel::OnSecond() {
  secondsBusy = Adventure::Manner() == Normal ? 0 : secondsBusy + 1;
  // Beginners can flee from now on, so the button for it appears.
  if (secondsBusy == secondsToEscape) CheckYinDaoGameOb();
  secondsElsewhere = MenuBtn::isCobatPanelShow ? 0 : secondsElsewhere + 1;
  UpdateMusic();
}

// Fights have music of their own, except those against a map's usual monsters. It begins when the
// player sees a fight, and goes on while he rests or looks at another page for a moment.
void CombatPanel::UpdateMusic() {
  constexpr int moment = 10;  // in seconds
  const bool isOnOtherPage = secondsElsewhere > 0;
  const bool seesFight = !isOnOtherPage && adventure->Now() == Adventure::Stage::Fighting;
  const bool isLongRest =
      adventure->Now() == Adventure::Stage::Searching && adventure->SecondsLeft() > moment;
  const bool goesOn = hasMusic && !isLongRest && secondsElsewhere <= moment;
  const bool needsMusic = !Adventure::IsAgainstUsualMonsters() && (seesFight || goesOn);
  if (needsMusic == hasMusic) return;
  hasMusic = needsMusic;
  if (AudioSourceManager::_instance) AudioSourceManager::_instance->PlayForFight(hasMusic);
}

// Shows the seconds until the next fight, where the party fights, and which buttons can be used.
void CombatPanel::UpdateShow() {
  const bool isSearching = adventure->Now() == Adventure::Stage::Searching;
  const Label& countdown = daojishiText;
  countdown.SetActive(isSearching);
  if (isSearching) countdown.SetText("{}", std::max(adventure->SecondsLeft(), 0));
  fightBossBtn.SetText(BossCaption(adventure->BossesLeft()));
  const bool canFightBoss = Fights::WhyNoBossFight().empty();
  fightBossBtn.SetReady(canFightBoss);
  fightBossBoard.SetPicture(canFightBoss ? "red-name-slip" : "name-slip");
  // The mortal and the immortal world have a button each for quick fights.
  for (const Button* button : {&saodangBtn, &xianjie_saodangBtn})
    button->SetReady(Fights::WhyNoQuickFight().empty());
  CheckYinDaoGameOb();                             // shows and hides the other buttons
  if (!adventure->IsResultShown()) PaintGround();  // the next fight may be on another map
  if (MainTitlePanel::_instance) MainTitlePanel::_instance->UpdateShowMapInfo();
}

// Shows the buttons that fit the current fight.
void CombatPanel::CheckYinDaoGameOb() {
  ShowEscapeButton();
  const bool isOnFarMap = Adventure::Manner() == ChuansongMap;
  levaeBtn.SetActive(isOnFarMap);
  chatBtn.SetActive(!isOnFarMap);  // opens the field bosses, which he can't attack from there
  ShowBossMark();
}

// Marks the boss's button if the player can get to a new map by defeating this boss.
void CombatPanel::ShowBossMark() {
  const bool hasBoss = !IsInImmortalWorld() && Player().mapID == Player().maxMapID;
  yindaoGameOb.SetActive(Adventure::Manner() == Normal && hasBoss && panel_combatInfo.IsActive() &&
                         !LocalCacheData::hideTuiTuReward);
}

// The button says whether the player would lose this fight by leaving it, or only skip to its end.
void CombatPanel::ShowEscapeButton() {
  const CombatManner manner = Adventure::Manner();
  // The party always fights against a map's usual monsters, so there is nothing to leave.
  const bool canLeave = manner != Normal;
  // The button's question closes when the fight is over to which it belongs.
  if (!canLeave && SureDialoguePanel::Asks(escapeQuestion)) SureDialoguePanel::Instance().Hide();
  const bool losesFight = manner == Fuben || adventure->IsSeries();
  escapeBtn.SetText(manner == ChuansongMap ? "离开" : losesFight ? "逃跑" : "跳过");
  // For beginners, the button only appears when the fight has lasted for some seconds.
  const bool isBeginner = Player().maxMapID < firstMapWithEscape;
  const bool mustWait = isBeginner && secondsBusy < secondsToEscape;
  escapeBtn.SetActive(canLeave && !mustWait);
}

// Leaves the current fight, after a question that says what the player loses by that.
void CombatPanel::Escape() {
  const CombatManner manner = Adventure::Manner();
  if (manner == ChuansongMap) return OnLeaveMapBtnClick();
  const char *title = "跳过", *question = "确定跳过战斗吗？";
  if (manner == Fuben) {
    title = "逃跑";
    question = "确定逃跑吗？此次挑战即告失败，没有通关奖励，次数照扣！";
  } else if (adventure->IsSeries()) {
    title = "逃跑";
    question = "确定离开吗？这一场的胜负照常结算，之后不再继续挑战。";
  }
  // When the player answers, the fight may be over, and one of another kind may have begun, which
  // he didn't want to leave.
  const auto escape = [this, manner] {
    if (Adventure::Manner() == manner) adventure->Escape();
  };
  SureDialoguePanel::Show(title, question, escapeQuestion, {.action = {this, escape}});
}
