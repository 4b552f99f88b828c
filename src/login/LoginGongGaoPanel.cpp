#include "login/LoginGongGaoPanel.h"

#include "core/Bootstrap.h"
#include "login/GengXinPanel.h"
#include "login/ShiMingRenZhengPanel.h"
#include "login/texts.h"
#include "player/PlayerInfoForSocket.h"
#include "sdk/GmInf.h"

void LoginGongGaoPanel::Show() {
  Show(PlayerInfoForSocket::_instance->bShiMing);
}

// Shows the notice after a login. The publisher's build (bZelphu) has a notice of its own.
// `isVerified` says whether the player has given his real name.
void LoginGongGaoPanel::Show(bool isVerified) {
  PlayerInfoForSocket::_instance->bFirstShow = true;  // he has seen the notice since his login
  bShiMing = isVerified;
  if (!Bootstrap::bZelphu) {
    descText.SetText(ForThisEdition(HelpText("gonggao")));
  } else {
    constexpr int noNotice = 1;
    if (Zelph::GmInf::getBulletinFlag() == noNotice) return Hide();
    descText.SetText(Zelph::GmInf::getBulletinContent());
  }
  SinglePanel::Show();
  view.ScrollToTop();
}

// After the notice, a player who hasn't given his real name (shiming) is asked for it. The others
// learn whether there is a newer version of the game. Neither is for the publisher's build
// (bZelphu), where the publisher reports the player's age, or for the reviewers of an app store.
void LoginGongGaoPanel::OnSureBtnClick() {
  Hide();
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  if (Bootstrap::bZelphu || player.CheckAppStoreShenhe()) return;
  const bool hasGivenRealName = bShiMing || player.bShiMing;  // before or since the notice opened
  if (hasGivenRealName)
    GengXinPanel::Instance().CheckShow();
  else
    ShiMingRenZhengPanel::Instance().Show();
}
