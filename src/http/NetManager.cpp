#include "config/NetManager.h"

#include <nlohmann/json.hpp>

#include "core/WaitServerDataRet.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "http/AccountReply.h"
#include "http/NetRequest.h"
#include "http/oldsaves.h"
#include "net/GlobleIPConfig.h"
#include "player/LocalCacheData.h"

using nlohmann::json;
using nlohmann::ordered_json;

// Sets the players' chat group (qqUIN), and the addresses of web pages about the game.
NetManager::NetManager() : android_path(Files::DataFolder()) {
  qqUIN = "8001234";
  buluoUrl = host + "buluo/";
  tiebaUrl = host + "tieba/";
  taptapUrl = host + "taptap/";
  androidUrl = host + "android/";
  iosUrl = host + "ios/";
}

NetManager::~NetManager() = default;

void NetManager::BeforeCreate() {
  _instance = this;
  CheckUrl();
  Stage::Get().focusChanged.Add({this, &NetManager::OnFocus});
  Stage::Get().quitting.Add({this, &NetManager::SaveCaches});
}

void NetManager::Post(const std::string& url, PostForm postForm, Answered callback) {
  mReqQueue.push_back(std::make_unique<NetRequest>(url, std::move(postForm), std::move(callback)));
}

void NetManager::OnFrame(float seconds) {
  if (isAsking) mReqQueue.front()->Advance(seconds);
}

// Sends the requests one after the other. Each waits for the reply to the one before it.
void NetManager::OnFrameEnd() {
  if (mReqQueue.empty()) return;
  if (!isAsking) {
    isAsking = true;
    return mReqQueue.front()->PostAsync();
  }
  if (!mReqQueue.front()->IsDone) return;
  // Removes the request before its callback runs, because the callback may add requests.
  const std::unique_ptr<NetRequest> answered = std::move(mReqQueue.front());
  mReqQueue.pop_front();
  isAsking = false;
  answered->Callback();
}

// Sends a request to the account service. onFailure is called when no usable reply comes.
void NetManager::Ask(const std::string& url, PostForm form, OnReply onReply,
                     void (NetManager::*onFailure)()) {
  Log::Info("{}", url);
  const auto hear = [=, this](const std::string& error, const json& reply) {
    WaitServerDataRet::ForceHide();
    const auto fail = [&](std::string_view reason) {
      Log::Error("{}", reason);
      (this->*onFailure)();
    };
    if (!error.empty()) return fail(error);
    try {
      onReply(AccountReply(reply));
    } catch (const json::exception& missing) {  // the reply lacks a value
      fail(missing.what());
    } catch (const std::invalid_argument& noNumber) {  // a value of the reply isn't a number
      fail(noNumber.what());
    } catch (const std::exception& fault) {
      // Doesn't call onFailure, because the player would see a network error.
      Log::Error("the callback for {} failed: {}", url, fault.what());
    }
  };
  Post(url, std::move(form), {this, hear});
}

void NetManager::CheckUrl() {
  testHostName = UrlUtil::AddressOf(severPlatForm);
}

std::string NetManager::url_verifyServer() const {
  return host + "dios/";
}

std::string NetManager::GetMyServerUrl(ProtoType logic) const {
  if (logic == ProtoType::PkPull) return host + "pk/getData";
  if (logic == ProtoType::PkPost) return host + "pk/shangchuanData";
  if (severPlatForm != SeverPlatForm::Test) return testHostName + UrlEnum::GetUrl(logic, 0);
  return testHostName + UrlEnum::GetUrl(logic, 1) + ".aspx";
}

std::string NetManager::httpGoServerName() const {
  return fmt::format("http://{}:{}/", Varne::GlobleIPConfig::s_LoginServer, OldSaves::transferPort);
}

void NetManager::OnFocus(bool hasFocus) {
  const uint32_t now = Device::Ticks();
  if (hasFocus || now - savedAt <= 3000) return;
  savedAt = now;
  SaveCaches();
}

void NetManager::SaveCaches() {
  LocalCacheData::SaveChatCache();
  LocalCacheData::SaveDongFu();
  LocalCacheData::SaveDanYao();
  Log::Info("保存了聊天信息！");
}

bool NetManager::SaveAllDataToLoaclTxt(const std::string& filePath, const ordered_json& allData) {
  return isPostDataSuccess && Files::Write(android_path + _id + filePath + ".txt",
                                           PackBody(ordered_json{{"data", allData}}.dump()));
}

// Returns nullptr if the file is missing or damaged. A damaged file is renamed.
std::shared_ptr<ordered_json> NetManager::ReadAllDataLocal(const std::string& filePath) const {
  const std::string path = android_path + _id + filePath + ".txt";
  const auto file = Files::Read(path);
  if (!file) return nullptr;
  try {
    return std::make_shared<ordered_json>(ordered_json::parse(UnpackBody(*file)));
  } catch (const std::exception& fault) {
    Files::SetAside(path, fault.what());
    return nullptr;
  }
}
