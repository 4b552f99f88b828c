/*
 * Brings the game from its shipped resources to a usable login. StartCheckRES unpacks the
 * resources and calls StartLoading, which downloads newer ones or goes straight to
 * OnUpdateDataFinish. From there LoadTables and then LoginPanel::InitLogin each run a frame later,
 * so the login is prepared only after its tables are loaded. Download faults arrive through
 * Notifier, and each one leads to a dialog that can try again.
 */
#include "login/UpdateChecker.h"

#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/Notifier.h"
#include "engine/Log.h"
#include "engine/Schedule.h"
#include "http/AssetUnpacker.h"
#include "http/DataUpdater.h"
#include "login/LoadingResPanel.h"
#include "login/LoginPanel.h"
#include "ui/TipsTanKuangPanel.h"

void UpdateChecker::BeforeCreate() {
  _instance = this;
  // The notification carries only the retry callback, so each handler captures the code it was
  // registered for.
  for (const auto code : {AssetDownloadCode::Error, AssetDownloadCode::Timeout,
                          AssetDownloadCode::LossData, AssetDownloadCode::NoSpace})
    Notifier::Reg<Callback<>>(
        code, {this, [this, code](const Callback<>& retry) { OnAssetDownloadFault(code, retry); }});
}

void UpdateChecker::StartLoading() {
  // Only the download is skipped here. The tables are still loaded, since OnUpdateDataFinish is
  // called directly.
  if (Bootstrap::skipShenHe && ChannelSDK::channelName != "brennic") return OnUpdateDataFinish();
  StartUpdate();
}

void UpdateChecker::StartUpdate() {
  Log::Info("启动更新程序");
  DataUpdater::Start(Object(), {this, &UpdateChecker::OnUpdateDataProgress},
                     {this, &UpdateChecker::OnUpdateDataFinish});
}

void UpdateChecker::OnUpdateDataProgress(const std::string& name, int64_t cur, int64_t max) {
  // With 512 of 2048 bytes, `part` is 0.25 and the log says 25.00%. A `max` of 0 would mean a
  // division by zero, so it counts as no progress.
  const float part = max > 0 ? static_cast<float>(cur) / static_cast<float>(max) : 0;
  if (max > 0) LoadingResPanel::Instance().SetLoadingPercentage(part, max);  // or it would flash
  Log::Info("====>更新资源{}   进度:{:.2f}%    总量:{:.2f}MB", name, part * 100, max / 1048576.0);
}

void UpdateChecker::OnUpdateDataFinish() {
  LoadingResPanel::Instance().Hide();
  LoginPanel::Instance().Show();
  NextFrame({this, &UpdateChecker::LoadTables});
}

// The handler covers the whole function, but not InitLogin, which NextFrame runs later. The retry
// starts the download again instead of just reading the tables once more, even if StartLoading had
// skipped it.
void UpdateChecker::LoadTables() try {
  CsvManager::_instance->LoadLocalCSVData(NetManager::version);
  NextFrame({&LoginPanel::Instance(), &LoginPanel::InitLogin});
} catch (const std::exception& fault) {
  Log::Error("{}", fault.what());
  TipsTanKuangPanel::Show(TipsShowMethod::RetryLoad, "更新资源",
                          "更新资源丢失，点击重试！一般更换网络重试即可！",
                          {this, &UpdateChecker::StartUpdate});
}

// Says why the download has failed. A tap tries again.
void UpdateChecker::OnAssetDownloadFault(AssetDownloadCode code, Callback<> retry) {
  using enum AssetDownloadCode;
  // This text stays for Error, the one code without a line of its own below.
  const char* text = "更新资源错误，点击重试！一般更换网络重试即可！";
  if (code == Timeout) text = "更新资源超时，点击重试！一般更换网络重试即可！";
  if (code == LossData) text = "更新资源丢失，点击重试！一般更换网络重试即可！";
  if (code == NoSpace) text = "更新资源无法保存，请清理存储空间后点击重试！";
  TipsTanKuangPanel::Show(TipsShowMethod::RetryLoad, "更新资源", text, std::move(retry));
}

// --- The start, after the store's SDK is ready ---

// Copies the resources that were shipped with the game into its folder, and then opens the login.
void Bootstrap::StartCheckRES() {
  const auto onProgress = [](const std::string& name, float part) {
    Log::Info("====>抽取资源{}   进度:{:.2f}%", name, part * 100);
    LoadingResPanel::Instance().SetZipingPercentage(part);
  };
  const auto onFinish = [] {
    Log::Info("====>抽取资源完毕!");
    LoginPanel::Instance().Show();
    LoadingResPanel::Instance().Hide();
    UpdateChecker::_instance->StartLoading();
  };
  Drell::AssetUnpacker::Start(Object(), {this, onProgress}, {this, onFinish});
}
