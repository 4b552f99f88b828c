#include <filesystem>

#include "app/start.h"
#include "config/NetManager.h"
#include "core/Bootstrap.h"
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

  void LogIn(const std::string& account, const std::string& password) {
    const std::string panel = "Dialogs/BrennicPanel/";
    ASSERT_TRUE(Tap("Pages/LoginPanel/loginChoseShowPanel/shenheLoginBtn"));
    ASSERT_TRUE(Type(panel + "input/userName", account));
    ASSERT_TRUE(Type(panel + "input/password", password));
    ASSERT_TRUE(Tap(panel + "input/sureBtn"));
  }

  std::string playersFolder;
  GameServer server{playersFolder, ServerTables()};
  WebServer web{playersFolder, server.Port()};
  std::optional<Game> game;
};

TEST_F(Login, LeadsFromTheFirstStartIntoTheGame) {
  Start();
  web.accounts.Create("yunzhong", "secret1");
  LogIn("yunzhong", "secret1");
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  const std::string form = "Dialogs/ShiMingRenZhengPanel/form/";
  ASSERT_TRUE(Type(form + "userName", "韩立"));
  ASSERT_TRUE(Type(form + "password", "110101199003074514"));
  ASSERT_TRUE(Tap(form + "sureBtn"));
  ASSERT_TRUE(Tap("Pages/LoginPanel/LoginFinshBG/Toggle"));
  ASSERT_TRUE(Tap("Pages/LoginPanel/LoginFinshBG/Button"));

  ASSERT_TRUE(Type("Pages/CreateCharacterPanel/Bg/nameInput/InputField", "韩立"));
  ASSERT_TRUE(Tap("Pages/CreateCharacterPanel/Bg/startBtn"));
  for (int line = 0; line < 9; ++line) ASSERT_TRUE(Tap("Pages/DramaStartGame/btnPanel/btn"));
  EXPECT_TRUE(Until([&] { return stage.scenes.Active() == "003"; }));
  EXPECT_EQ(PlayerInfoForSocket::_instance->playerName, "韩立");
}

}  // namespace
