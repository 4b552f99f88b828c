#include "login/QidongPanel.h"

#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "http/HttpTransfer.h"
#include "login/LoginPanel.h"
#include "login/NewYinSiPanel.h"
#include "login/YonghuXieyiPanel.h"

constexpr float shortestStay = 3;  // how many seconds the screen stays at least
constexpr float longestWait = 10;  // seconds to wait for the reply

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

// Called when the file server has said whether there are new resources, or hasn't answered in time.
void QidongPanel::OnCheckVersion() {
  const bool hasArrived = request->IsDone() && request->Error().empty();
  const std::string text = hasArrived ? request->TakeBody() : "";
  if (hasArrived)
    Log::Info("RequestCheckVersion:{}", text);
  else
    Log::Warning("RequestCheckVersion  err :{}", request->Error());
  const bool isUpToDate = hasArrived && text.starts_with(Bootstrap::checkUpdateKey);
  Bootstrap::skipShenHe = isUpToDate;  // lets the login begin without a download
  request.reset();
  LoginPanel::Instance().LoginShow16Or18();  // on the next screen, the age from which one may play
}
