#include "features/realm/XianJieChangeManager.h"

#include "core/MessageManger.h"
#include "core/PassthoughEffect.h"
#include "engine/Picture.h"
#include "features/combat/CombatPanel.h"
#include "features/combat/Fights.h"
#include "features/mainscreen/HomePanel.h"
#include "features/realm/DuJiePanel.h"
#include "ui/MyLauncher.h"
#include "ui/screen.h"

void XianJieChangeManager::CheckChangJing() {
  const int flag = Player().XianFanMapFlag;
  if (flag == curXianFanMapFlag) return;
  curXianFanMapFlag = flag;
  const bool isImmortal = flag != 0;
  if (isImmortal && DuJiePanel::_instance) DuJiePanel::_instance->Hide();
  if (const auto& home = HomePanel::_instance)
    home->Object().At("normBg").Get<Picture>()->SetName(isImmortal ? "heaven" : "hills");
  MessageManger::Show(isImmortal ? "你来到了仙界！" : "你下凡来到了人间！");
  if (!CombatPanel::_instance) return;
  CombatPanel::_instance->UpdateShowXianJieOrRenJianForChange();
  Fights::ChangeMapForXianFanChgange();
}

void XianJieChangeManager::Pass() {
  const bool isUp = Player().XianFanMapFlag == 1, isFirst = Player().XianJieStep == 0;
  if (isUp && !isFirst) MyLauncher::HideUi("JianZaoPanel");
  if (PassthoughEffect::_instance)
    PassthoughEffect::_instance->StartPassThoughEffect(
        {this, isUp && isFirst ? &XianJieChangeManager::TellStory
                               : &XianJieChangeManager::CheckChangJing});
}

void XianJieChangeManager::TellStory() {
  MyLauncher::BaseCreatorShow("YinDaoXianJiePanel",
                              Callback<>{this, &XianJieChangeManager::CheckChangJing});
}
