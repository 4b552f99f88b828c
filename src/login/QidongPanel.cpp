#include "login/QidongPanel.h"

#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "login/LoginPanel.h"
#include "login/NewYinSiPanel.h"
#include "login/YonghuXieyiPanel.h"

constexpr float shortestStay = 3;  // how many seconds the screen stays at least
constexpr float longestWait = 10;  // seconds to wait for the reply

void QidongPanel::OnCreate() {
  (Bootstrap::bZelphu ? mask01 : mask02).SetActive(false);
}

void QidongPanel::OnFirstFrame() {
  if (Bootstrap::bZelphu || Preferences::Get("yinSiZhengCe") != 0)
    playerStart();
  else
    NewYinSiPanel::Instance().Show();
}

void QidongPanel::playerStart() {
  Log::Info("qidong cheng gong");
  isQiDong = true;
  request = std::make_unique<HttpTransfer>(Bootstrap::hfsCheckUrl);
}

// Leaves the start-up screen when the reply has arrived or is overdue, but not at once.
void QidongPanel::OnFrame(float seconds) {
  if (!isQiDong) return;
  timer += seconds;
  // OnCheckVersion also resets `request`.
  if (request && (request->IsDone() || timer >= longestWait)) OnCheckVersion();
  if (request || timer < shortestStay) return;
  isQiDong = false;
  Hide();
  if (YonghuXieyiPanel::_instance) YonghuXieyiPanel::_instance->Hide();
  ChannelSDK::Init();
  Object().Destroy();
}

// Called when the file server has said whether there are new resources, or is overdue. If there are
// none, its answer begins with checkUpdateKey ("no-update01"), and the login skips the download.
// Without an answer, the login tries to download them. If that fails, the player can try again.
void QidongPanel::OnCheckVersion() {
  Bootstrap::skipShenHe = false;
  if (request->IsDone() && request->Error().empty()) {
    const std::string answer = request->TakeBody();
    Log::Info("RequestCheckVersion:{}", answer);
    Bootstrap::skipShenHe = answer.starts_with(Bootstrap::checkUpdateKey);
  } else {
    Log::Warning("RequestCheckVersion  err :{}", request->Error());
  }
  request.reset();
  LoginPanel::Instance().LoginShow16Or18();  // on the next screen, the age from which one may play
}
