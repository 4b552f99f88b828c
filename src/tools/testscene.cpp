// A scene for trying out SDKs, messages and links. The game never opens it.

#include "tools/testscene.h"

#include <nlohmann/json.hpp>

#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Schedule.h"
#include "sdk/GmInf.h"
#include "tools/TestModel.h"
#include "tools/tools.h"
#include "ui/Widgets.h"

namespace {

// Tests the publisher's library by calling some of its functions, one after the other.
class test final : public Component {
  // Logs in as a test player, pauses the game and shows two adverts, each some seconds later.
  void OnFirstFrame() override {
    using Zelph::GmInf;
    Log::Info("testGM........");
    After(2, {this, [] { GmInf::doLogin("10000", "1"); }});
    After(7, {this, [] { GmInf::onGamePause(); }});
    After(17, {this, [] { GmInf::showInterstitialAd("INTER_AD_1"); }});
    After(22, {this, [] { GmInf::showVideoAd("VIDEO_AD_1"); }});
  }
};

// Tests links in texts.
class ClickTest final : public Component {
 public:
  void BeforeCreate() override {
    text.SetText("<link=澜汐 1>澜汐</link>");
    text.OnLink({this, &ClickTest::OnLink});
  }

 private:
  void OnLink(const std::string& link) {
    if (!Object().IsActiveInTree()) return;
    const size_t end = link.rfind(' ');
    MessageManger::Show(fmt::format("点击了 {}  id:{}", link.substr(0, end), link.substr(end + 1)));
  }

  Label text{this, ""};
};

// An unfinished page for sending a test message. The button does nothing yet.
class TestView final : public Component {
  Button m_btnSendMsg{this, "btnSendMsg", [] {}, "发送"};
  Label m_textRevMsg{this, "textRecvMsg"};
  Input m_input{this, "InputField"};
};

void MakeTestScene(SceneObject& root) {
  root.Make("test").Add<test>();
  root.Make("testHttp").Add<testHttp>();
  root.Make("TestModel").Add<TestModel>();
  root.Make("TestView").Add<TestView>();
  root.Make("ClickTest").Add<ClickTest>();
}

}  // namespace

std::string testHttp::GetSignPost(const std::string& timestamps, const std::string& body) {
  return ToolManager::Sha256(FANGCHENMI_SECRETKEY + "appId" + FANGCHENMI_APPID + "bizId" +
                             FANGCHENMI_BIZID + "timestamps" + timestamps + body);
}

// Sends a test request to the service that checks players' real names (fangchenmi).
void testHttp::OnFirstFrame() {
  if (url.empty() || FANGCHENMI_SECRETKEY.empty() || bodyKey.empty()) return;
  const nlohmann::ordered_json person = {{"ai", account}, {"name", name}, {"idNum", idNum}};
  Log::Info("aiLen:{}", account.size());  // shows whether the id is complete: 32 characters
  const std::string body =
      nlohmann::json{{"data", ToolManager::EncryptString(person.dump(), bodyKey)}}.dump();
  const auto timestamps = std::to_string(ToolManager::GetTimeStamp(false));  // in milliseconds
  headers = {{"Content-Type", "application/json"}, {"charset", "utf-8"},
             {"appId", FANGCHENMI_APPID},          {"bizId", FANGCHENMI_BIZID},
             {"timestamps", timestamps},           {"sign", GetSignPost(timestamps, body)}};
  transfer = std::make_unique<HttpTransfer>(url, body, headers);
}

void testHttp::OnFrame(float) {
  if (!transfer || !transfer->IsDone()) return;
  Error = transfer->Error();
  if (Error.empty()) Log::Info("{}", transfer->TakeBody());
  transfer.reset();
}

void RegisterTestScene() {
  Scenes::Add("test", MakeTestScene);
}
