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

// Asks for the player's real name (shiming) or, if he has given it, offers a newer version of the
// game. Does neither for app store reviewers, nor if the publisher reports his age (bZelphu).
void LoginGongGaoPanel::OnSureBtnClick() {
  Hide();
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  if (Bootstrap::bZelphu || player.CheckAppStoreShenhe()) return;
  if (bShiMing || player.bShiMing)  // he gave his name before the notice opened, or since then
    GengXinPanel::Instance().CheckShow();
  else
    ShiMingRenZhengPanel::Instance().Show();
}
