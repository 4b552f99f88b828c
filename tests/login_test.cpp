#include <filesystem>

#include "app/start.h"
#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/ToolManager.h"
#include "engine/Text.h"
#include "engine/TextField.h"
#include "net/AppConst.h"
#include "sandbox/GameServer.h"
#include "sandbox/WebServer.h"
#include "stage.h"

namespace fs = std::filesystem;

namespace {

std::string NewFolder(const std::string& name) {
  const std::string folder = testing::TempDir() + name;
  fs::remove_all(folder);
  fs::create_directories(folder);
  return folder;
}

CsvManager& ServerTables() {
  static const auto tables = [] {
    auto loaded = std::make_unique<CsvManager>("assets");
    loaded->LoadLocalCSVData("1.0.0");
    return loaded;
  }();
  return *tables;
}

// A client on a new device, and all the servers that it knows.
class Login : public StageTest {
 protected:
  Login() : playersFolder(NewFolder("login-players")) {
    Files::SetDataFolder(NewFolder("login-device"));
    NetManager::host = web.http.Address();
    game.emplace();
  }

  bool Until(const std::function<bool()>& reached, float seconds = 20) {
    for (; seconds > 0; seconds -= 0.033f) {
      server.Step();
      web.http.Step();
      stage.Frame(0.033f);
      if (reached()) return true;
    }
    return false;
  }
  bool Sees(const std::string& path) {
    return Until([&] { return IsShown(path); });
  }
  bool Tap(const std::string& path) {
    return Until([&] { return stage.pointer.CanTap(path); }) && stage.pointer.Tap(path) &&
           Until([] { return true; });
  }
  bool Type(const std::string& path, const std::string& text) {
    if (!Tap(path)) return false;
    stage.Root().Find(path)->Get<TextField>()->Set("");
    stage.pointer.Type(text);
    return true;
  }
  std::string TextOf(const std::string& path) {
    const SceneObject* object = stage.Root().Find(path);
    return object && object->IsActiveInTree() ? object->GetBelow<Text>()->Get() : "";
  }
  bool Says(const std::string& path, const std::string& text) {
    return Until([&] { return TextOf(path).find(text) != std::string::npos; });
  }

  // From the first start to the login screen.
  void Start() {
    ASSERT_TRUE(Tap("Dialogs/NewYinSiPanel/#sureBtn"));
    ASSERT_TRUE(Sees("Pages/LoginPanel/loginChoseShowPanel/shenheLoginBtn"));
  }

  void ProveAge() {
    const std::string form = "Dialogs/ShiMingRenZhengPanel/form/";
    ASSERT_TRUE(Type(form + "userName", "云舟"));
    ASSERT_TRUE(Type(form + "password", "110101199003074514"));
    ASSERT_TRUE(Tap(form + "sureBtn"));
    EXPECT_TRUE(Says(hint, "实名认证成功"));
  }

  // The same device, some time later.
  void Restart() {
    game.reset();
    for (SceneObject* object : stage.Root().Children()) object->DestroyNow();
    game.emplace();
  }

  void LogIn(const std::string& account, const std::string& password) {
    const std::string panel = "Dialogs/BrennicPanel/";
    ASSERT_TRUE(Tap("Pages/LoginPanel/loginChoseShowPanel/shenheLoginBtn"));
    ASSERT_TRUE(Type(panel + "input/userName", account));
    ASSERT_TRUE(Type(panel + "input/password", password));
    ASSERT_TRUE(Tap(panel + "input/sureBtn"));
  }

  const std::string hint = "Notices/HintPanel", notice = "Alerts/TipsTanKuangPanel/Text";
  std::string playersFolder;
  GameServer server{playersFolder, ServerTables()};
  WebServer web{playersFolder, server.Port()};
  std::optional<Game> game;
};

constexpr const char* card = "110101199003074514";
const std::string screen = "Pages/LoginPanel/", half = screen + "LoginFinshBG/";

TEST_F(Login, LeadsFromTheFirstStartIntoTheGame) {
  Start();
  web.accounts.Create("yunzhong", "secret1");
  LogIn("yunzhong", "secret1");
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  ProveAge();
  ASSERT_TRUE(Tap(half + "Button"));
  EXPECT_TRUE(Says(notice, "请先认真阅读并且同意")) << "nobody agrees by himself";
  ASSERT_TRUE(Tap("Alerts/TipsTanKuangPanel/sureBtn"));
  ASSERT_TRUE(Tap(half + "Toggle"));
  ASSERT_TRUE(Tap(half + "Button"));

  const std::string panel = "Pages/CreateCharacterPanel/Bg/";
  ASSERT_TRUE(Tap(panel + "startBtn"));
  EXPECT_TRUE(Says(panel + "Tips", "请点击输入框输入姓名"));
  for (const auto& [name, tip] :
       {std::pair("一二三四五六七", "不能超过六个字"), {"管理员", "包含敏感字"}}) {
    ASSERT_TRUE(Type(panel + "nameInput/InputField", name));
    ASSERT_TRUE(Tap(panel + "startBtn"));
    EXPECT_TRUE(Says(panel + "Tips", tip));
  }
  ASSERT_TRUE(Type(panel + "nameInput/InputField", "云舟"));
  ASSERT_TRUE(Tap(panel + "startBtn"));
  for (int line = 0; line < 9; ++line) ASSERT_TRUE(Tap("Pages/DramaStartGame/btnPanel/btn"));
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "003"; }));
  EXPECT_EQ(PlayerInfoForSocket::_instance->playerName, "云舟");

  // The next start logs in by itself.
  Restart();
  EXPECT_TRUE(Says(half + "LgoinfInfoBtn/Text", "yunzhong"));
  EXPECT_EQ(web.http.asked["/res/files"], 0) << "nothing has changed";
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  ASSERT_TRUE(Tap(half + "Button"));
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "003"; }));

  ToolManager::SaveDataExitGame(0);
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "001"; }));
  EXPECT_TRUE(Sees("Pages/LoginPanel")) << "a logout leads back without another start";
  EXPECT_EQ(PlayerInfoForSocket::_instance->playerName, "");
}

TEST_F(Login, AnAccountIsMadeFoundAgainAndTiedToAPhone) {
  Start();
  const std::string phone = "13800138000", form = "Dialogs/NewRegistePanel/bg/";
  ASSERT_TRUE(Tap(screen + "loginChoseShowPanel/shenheLoginBtn"));
  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/methods/youkeLoginBtn"));
  ASSERT_TRUE(Tap(form + "verifyCode/#countDown"));
  EXPECT_TRUE(Says(hint, "请输入正确的手机号"));
  ASSERT_TRUE(Type(form + "phone/#phone", phone));
  ASSERT_TRUE(Tap(form + "verifyCode/#countDown"));
  ASSERT_TRUE(Until([&] { return web.accounts.codes.contains(phone); }));
  EXPECT_TRUE(Says(form + "verifyCode/#countDown", "重新发送59)"));
  EXPECT_FALSE(stage.pointer.CanTap(form + "verifyCode/#countDown/Text"));

  ASSERT_TRUE(Type(form + "verifyCode/#verifyCode", web.accounts.codes[phone]));
  ASSERT_TRUE(Type(form + "password/#password", "secret1"));
  ASSERT_TRUE(Type(form + "password02/#passwordTwo", "secret2"));
  ASSERT_TRUE(Tap(form + "#sureBtn"));
  EXPECT_TRUE(Says(hint, "两次密码不一致"));
  ASSERT_TRUE(Type(form + "password02/#passwordTwo", "secret1"));
  ASSERT_TRUE(Tap(form + "tiaokuan/#Toggle"));
  ASSERT_TRUE(Tap(form + "#sureBtn"));
  EXPECT_TRUE(Says(hint, "注册成功"));
  ASSERT_TRUE(web.accounts.Find(phone));

  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/input/sureBtn")) << "the new account is filled in";
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  ProveAge();

  // Another phone takes the place of this one, which proves itself first.
  const std::string next = "13900139000", binding = "Dialogs/IphoneBindPanel/bg/";
  web.accounts.now = [] { return time(nullptr) + 100; };
  ASSERT_TRUE(Tap(half + "changeUIBtn"));
  ASSERT_TRUE(Tap("Dialogs/AccountInfoPanel/go/#bangdingBtn"));
  ASSERT_TRUE(Type("Dialogs/ChongZhiMiMaPanel/userMobile", next));
  ASSERT_TRUE(Tap("Dialogs/ChongZhiMiMaPanel/sureBtn"));
  EXPECT_TRUE(Says(hint, "请输入绑定的手机号"));
  ASSERT_TRUE(Type("Dialogs/ChongZhiMiMaPanel/userMobile", phone));
  ASSERT_TRUE(Tap("Dialogs/ChongZhiMiMaPanel/sureBtn"));
  EXPECT_TRUE(Says("Dialogs/InputCodePanel/desc01", "138****8000"));
  ASSERT_TRUE(Type("Dialogs/InputCodePanel/code", web.accounts.codes[phone]));
  ASSERT_TRUE(Tap("Dialogs/InputCodePanel/sureBtn"));
  ASSERT_TRUE(Type(binding + "phone/#phone", next));
  ASSERT_TRUE(Tap(binding + "verifyCode/#countDown"));
  ASSERT_TRUE(Until([&] { return web.accounts.codes.contains(next); }));
  ASSERT_TRUE(Type(binding + "verifyCode/#verifyCode", web.accounts.codes[next]));
  ASSERT_TRUE(Type(binding + "userName/#userName", "云舟"));
  ASSERT_TRUE(Type(binding + "identity/#identity", card));
  ASSERT_TRUE(Tap(binding + "#sureBtn"));
  EXPECT_TRUE(Says(hint, "绑定手机成功"));
  EXPECT_EQ(web.accounts.Find(phone)->phone, next);

  // A forgotten password is set anew with the phone that is bound now.
  const std::string forgotten = "Dialogs/ForgetPassPanel/bg/";
  web.accounts.now = [] { return time(nullptr) + 200; };
  ASSERT_TRUE(Tap(half + "changeUIBtn"));
  ASSERT_TRUE(Tap("Dialogs/AccountInfoPanel/go/#changeBtn"));
  ASSERT_TRUE(Type(forgotten + "account/#accounts", phone));
  ASSERT_TRUE(Type(forgotten + "phone/#phone", next));
  ASSERT_TRUE(Tap(forgotten + "verifyCode/#countDown"));
  ASSERT_TRUE(Until([&] { return web.accounts.codes.contains(next); }));
  ASSERT_TRUE(Type(forgotten + "verifyCode/#verifyCode", web.accounts.codes[next]));
  ASSERT_TRUE(Type(forgotten + "userName/#userName", "云舟"));
  ASSERT_TRUE(Type(forgotten + "identity/#identity", card));
  ASSERT_TRUE(Type(forgotten + "password/#password", "another1"));
  ASSERT_TRUE(Type(forgotten + "password02/#passwordTwo", "another1"));
  ASSERT_TRUE(Tap(forgotten + "#sureBtn"));
  EXPECT_TRUE(Says(hint, "修改密码成功"));
  ASSERT_TRUE(Type("Dialogs/BrennicPanel/input/userName", phone));
  ASSERT_TRUE(Type("Dialogs/BrennicPanel/input/password", "another1"));
  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/input/sureBtn"));
  EXPECT_TRUE(Until([&] { return !IsShown("Dialogs/BrennicPanel"); }));
}

}  // namespace
