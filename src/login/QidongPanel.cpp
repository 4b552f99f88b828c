#include "login/QidongPanel.h"

#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "http/HttpTransfer.h"
#include "login/LoginPanel.h"
#include "login/NewYinSiPanel.h"
#include "login/YonghuXieyiPanel.h"

namespace {

constexpr float shortestStay = 3;  // how many seconds the screen stays at least
constexpr float longestWait = 10;  // seconds to wait for the reply

}  // namespace

QidongPanel::QidongPanel() = default;
QidongPanel::~QidongPanel() = default;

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

// Leaves the start-up screen when the reply has arrived or is overdue, but not before the player
// has seen the screen for a moment.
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

// Called when the file server has answered, or is late. A reply that begins with checkUpdateKey
// means that there is no update. Then skipShenHe lets the login begin without a download.
void QidongPanel::OnCheckVersion() {
  const bool hasArrived = request->IsDone() && request->Error().empty();
  const std::string text = hasArrived ? request->TakeBody() : "";
  if (hasArrived)
    Log::Info("RequestCheckVersion:{}", text);
  else
    Log::Warning("RequestCheckVersion  err :{}", request->Error());
  Bootstrap::skipShenHe = hasArrived && text.starts_with(Bootstrap::checkUpdateKey);
  request.reset();
  LoginPanel::Instance().LoginShow16Or18();
}
