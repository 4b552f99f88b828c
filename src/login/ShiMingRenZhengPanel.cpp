#include "login/ShiMingRenZhengPanel.h"

#include "core/Main.h"
#include "core/WaitServerDataRet.h"
#include "login/HintPanel.h"
#include "login/LoginPanel.h"
#include "login/SMSSendPanel.h"
#include "player/PlayerInfoForSocket.h"

void ShiMingRenZhengPanel::OnCreate() {
  userName.OnChange({this, &ShiMingRenZhengPanel::OnTyped});
  password.OnChange({this, &ShiMingRenZhengPanel::OnTyped});
}

// Asks for the player's real name. `action` is called when the form closes in any way.
void ShiMingRenZhengPanel::Show(Callback<> action) {
  closeaction = std::move(action);
  reshimingBtn.SetActive(PlayerInfoForSocket::_instance->reShiMing);
  userName.SetText("");
  password.SetText("");
  OnTyped();
  SinglePanel::Show();
}

void ShiMingRenZhengPanel::Hide() {
  if (IsShown()) closeaction();  // a reply may come after the panel was closed
  SinglePanel::Hide();
}

void ShiMingRenZhengPanel::OnTyped() {
  sureBtn.SetEnabled(!userName.GetText().empty() && password.GetText().size() >= 15);
}

void ShiMingRenZhengPanel::OnSureBtnClick() {
  SMSSendPanel::OnSendBtnClick(userName.GetText(), password.GetText());
}

void ShiMingRenZhengPanel::OnReshimingBtnClick() {
  WaitServerDataRet::Show();
  NetManager::_instance->PostReShiMing();
}

// Closes the form without a real name, but reminds the player if the law demands it from him.
void ShiMingRenZhengPanel::OnNextBtnClick() {
  const bool isLawInForce = Main::_instance->GetGameServerTimeDateTime().year >= 2019;
  const bool isAgeKnown = PlayerInfoForSocket::_instance->ZhenShiYear != PlayerYearState::No;
  if (isLawInForce && !isAgeKnown) {
    if (LoginPanel::_instance) {
      HintPanel::Show("请完成实名认证");
      LoginPanel::_instance->ShowShimingBtn(true);
    } else {
      HintPanel::Show("请尽快完成实名认证");
    }
  }
  Hide();
}
