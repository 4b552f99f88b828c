#include "features/realm/XianJieChangeManager.h"

#include "core/MessageManger.h"
#include "core/PassthoughEffect.h"
#include "engine/Picture.h"
#include "features/combat/CombatPanel.h"
#include "features/combat/Fights.h"
#include "features/mainscreen/HomePanel.h"
#include "features/realm/DuJiePanel.h"
#include "player/worlds.h"
#include "ui/MyLauncher.h"
#include "ui/screen.h"

// If the player has gone to the other world, changes the pages that look different there.
void XianJieChangeManager::CheckChangJing() {
  if (curXianFanMapFlag == Player().XianFanMapFlag) return;
  curXianFanMapFlag = Player().XianFanMapFlag;
  const bool isAbove = IsInImmortalWorld();
  // The page of the tribulation before his ascent may still be open.
  if (isAbove && DuJiePanel::_instance) DuJiePanel::_instance->Hide();
  if (const auto& home = HomePanel::_instance)
    home->Object().At("normBg").Get<Picture>()->SetName(isAbove ? "home-heaven" : "home");
  MessageManger::Show(isAbove ? "你来到了仙界！" : "你下凡来到了人间！");
  if (!CombatPanel::_instance) return;
  CombatPanel::_instance->UpdateShowXianJieOrRenJianForChange();
  Fights::ChangeMapForXianFanChgange();
}

// Takes the player to the other world. On his first ascent, a story leads him to his new palace.
void XianJieChangeManager::Pass() {
  const bool isAscending = IsInImmortalWorld();  // his state already has the new world
  const bool hasPalace = Player().XianJieStep != 0;
  // The page of the palace may still be open, and would cover the world where he arrives.
  if (isAscending && hasPalace) MyLauncher::HideUi("JianZaoPanel");
  if (!PassthoughEffect::_instance) return;
  const auto arrive = isAscending && !hasPalace ? &XianJieChangeManager::TellStory
                                                : &XianJieChangeManager::CheckChangJing;
  PassthoughEffect::_instance->StartPassThoughEffect({this, arrive});
}

void XianJieChangeManager::TellStory() {
  MyLauncher::BaseCreatorShow("YinDaoXianJiePanel",
                              Callback<>{this, &XianJieChangeManager::CheckChangJing});
}
