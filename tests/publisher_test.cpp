#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "login/LoginPanel.h"
#include "newdevice.h"
#include "player/PlayerInfoForSocket.h"
#include "sdk/GmInf.h"
#include "sdk/Platforms.h"
#include "spare/XXTEA2.h"
#include "ui/MyLauncher.h"

using Zelph::GmInf, Zelph::NetUtils;

namespace {

// A test with the publisher's build of the client.
class Publisher : public Login {
 protected:
  Publisher() {
    // The old game goes before the flags, server and device change, and the new one is made only
    // after them, so it starts with the publisher's settings.
    game.reset();
    for (SceneObject* object : stage.Root().Children()) object->DestroyNow();
    Bootstrap::bZelphu = true;
    // Other tests may have changed these.
    Bootstrap::bZelphuZhuXiao = Bootstrap::bZelphuChangeAccount = false;
    NetUtils::server = web.http.Address().substr(7);
    NetUtils::server.pop_back();
    // Answers arrive through Hear before the device call returns. The table is built anew on each
    // call, so doQdLogin reports the value user has at that moment. Methods without an entry are
    // only recorded.
    Zelph::Platforms::device = [this](const std::string& method, const auto&) {
      const std::map<std::string, std::pair<const char*, std::string>> answers = {
          {"getAppInfo", {"onGetAppInfoCallBack", R"({"qd":"huawei","ver":"3.0","code":8})"}},
          {"doQdLogin", {"onQdLoginCallBack", user}},
          {"onUserAge", {"ongetUserAgeCallBack", "20"}},
          {"onExit", {"onExitCallBack", "ok"}}};
      asked.push_back(method);
      if (const auto answer = answers.find(method); answer != answers.end())
        GmInf::Hear(answer->second.first, answer->second.second);
    };
    game.emplace();
  }
  ~Publisher() override {
    LoginPanel::loginedUser.reset();
    // The handler captures this fixture, so it must not outlive it.
    Zelph::Platforms::device = {};
    Bootstrap::bZelphu = Bootstrap::bZelphuZhuXiao = Bootstrap::bZelphuChangeAccount = false;
    ChannelSDK::channelName = ChannelSDK::issuerName = ChannelSDK::midChannelName = "brennic";
  }

  // Waits for the login screen. The client shows no terms before it, because the publisher shows
  // his own.
  void Start() {
    ASSERT_TRUE(Until([&] {
      const SceneObject* version = stage.Root().Find(half + "resVersion");
      return version && version->GetBelow<Text>()->Get().starts_with("资源版本");
    }));
  }
  const auto& Heard(const char* call) { return web.publisher.heard[call]; }
  void EnterNewGame(const std::string& name) {
    // Taps the toggle only while the terms are not agreed to, so that a second login in the same
    // test doesn't flip it back.
    if (!LocalCacheData::loginagreeXieyi) {
      ASSERT_TRUE(Tap(half + "Toggle"));
    }
    ASSERT_TRUE(Tap(half + "Button"));
    ASSERT_TRUE(Type("Pages/CreateCharacterPanel/Bg/nameInput/InputField", name));
    ASSERT_TRUE(Tap("Pages/CreateCharacterPanel/Bg/startBtn"));
    for (int line = 0; line < 9; ++line) ASSERT_TRUE(Tap("Pages/DramaStartGame/btnPanel/btn"));
    ASSERT_TRUE(IsInGame());
  }

  const std::string ways = "Pages/LoginPanel/loginChoseShowPanel/shenheLoginBtn",
                    half = "Pages/LoginPanel/LoginFinshBG/";
  std::string user = "10086";
  std::vector<std::string> asked;
};

TEST_F(Publisher, ItsPlayersLogInAndChangeTheirAccount) {
  Start();
  // The version joins the two device answers with a dot: ver "3.0" and code 8 give "3.0.8".
  EXPECT_EQ(Zelph::NATIVE_CONFIG::clientVer, "3.0.8");
  ASSERT_TRUE(Tap(ways));
  EnterNewGame("云舟");
  ASSERT_TRUE(Says("Dialogs/GonggaoPanel", "开服公告"));
  ASSERT_TRUE(Tap("Dialogs/GonggaoPanel/sureBtn"));
  EXPECT_EQ(Heard("2000").back().at("uid"), "10086");
  std::map<std::string, std::string> told;
  // Merges the fields of all 2101 calls. insert keeps the first value of a key, so a level sent as
  // 1 and later as 2 would stay 1.
  for (const auto& call : Heard("2101")) told.insert(call.begin(), call.end());
  EXPECT_EQ(told["nick"], "云舟");
  EXPECT_EQ(told["level"], "1");
  EXPECT_EQ(told["clientVer"], "3.0.8");

  // Set before the event, so that a later doQdLogin names the same account as the event does.
  user = "10010";
  GmInf::Hear("qdSwitchUser", user);
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "001"; }));
  EXPECT_TRUE(Until([&] { return IsShown(half + "Button"); }))
      << "the other account logs in automatically";
  EnterNewGame("青舟");
  EXPECT_TRUE(Until([&] { return Heard("2000").back().at("uid") == "10010"; }));

  // A player who only logs out is asked at the login screen how he wants to go on.
  GmInf::Hear("qdCalcelLogin", "");
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "001"; }));
  EXPECT_TRUE(Sees(ways));
  EXPECT_FALSE(IsShown(half + "Button"));
}

TEST_F(Publisher, TheBackendIsReadAsItAnswers) {
  Start();
  using Way = PublisherBackend::Way;
  struct Case {
    Way way;
    int status;
    bool saysNothing;
    int expected;
    bool hasText;
  };
  for (const Case& each : {Case{Way::Plain, 200, false, 0, true},
                           {Way::Enciphered, 200, false, 0, true},
                           {Way::Stray, 200, false, 0, true},
                           {Way::Plain, 200, true, 0, false},
                           {Way::Plain, 500, false, 1, false},
                           {Way::Plain, 204, false, 2, false}}) {
    web.publisher.way = each.way;
    web.publisher.status = each.status;
    web.publisher.saysNothing = each.saysNothing;
    // Fresh for each case, so the wait can't end on the answer to an earlier request.
    std::optional<Zelph::NetData> answer;
    NetUtils::getInstance().sendHTTPRequest("1100", {}, [&](const auto& data) { answer = data; });
    ASSERT_TRUE(Until([&] { return answer.has_value(); }));
    EXPECT_EQ(answer->status, each.expected);
    // Status and text are checked apart: the fourth case still expects status 0, but no text.
    EXPECT_EQ(answer->text && answer->text->starts_with("{\"title\""), each.hasText);
  }
}

TEST(SecondCipher, UnderstandsTheOtherSide) {
  using Zelph::XXTEA2;
  const std::string key = "0123456789abcdef", written = "lEOZRmUP92ITqIKp";
  // Comparing with a fixed text catches a mistake that both directions share, which a mere round
  // trip would miss.
  EXPECT_EQ(XXTEA2::Encrypt("云舟", key), written);
  EXPECT_EQ(XXTEA2::Decrypt(written, key), "云舟");
  EXPECT_EQ(XXTEA2::Encrypt("", key), "");
  EXPECT_EQ(XXTEA2::Decrypt("", key), "");
  EXPECT_FALSE(XXTEA2::Decrypt(written, "another key"));
  EXPECT_THROW(XXTEA2::base64Decode("***"), std::invalid_argument);
  const std::string digits = "58638e8f9d3158bd7b048782b2b12283";
  EXPECT_EQ(XXTEA2::GetMd5("云舟", 32), digits);
  // The short form is the middle of the long one: it skips 8 digits, takes 16 and drops the last
  // 8.
  EXPECT_EQ(XXTEA2::GetMd5("云舟", 16), "9d3158bd7b048782");
  EXPECT_EQ(XXTEA2::GetMd5("云舟", 0), "");
}

TEST_F(Publisher, AFailedLoginOpensTheBoardAndIsTriedAgainLater) {
  Start();
  // Set before the login, so that the first 2000 call already fails.
  web.publisher.answers["2000"] = "[]";
  ASSERT_TRUE(Tap(ways));
  EnterNewGame("云舟");
  ASSERT_TRUE(Tap("Dialogs/GonggaoPanel/sureBtn"));
  const size_t tries = Heard("2000").size();
  EXPECT_LE(tries, 2u);
  ASSERT_TRUE(Until([&] { return Heard("2000").size() > tries; }, 30));
  GmInf::Hear("qdCalcelLogin", "");
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "001"; }));
  const size_t before = Heard("2000").size();
  // The condition is never true, so this simply lets the time pass. 70 is more than twice the 30
  // within which a retry had to come above, so retries that went on after the logout would show in
  // the count.
  Until([] { return false; }, 70);
  EXPECT_EQ(Heard("2000").size(), before);
}

}  // namespace
