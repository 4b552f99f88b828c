#pragma once

#include <optional>

#include "app/start.h"
#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "core/scenes.h"
#include "engine/Text.h"
#include "engine/TextField.h"
#include "net/NetRunTime.h"
#include "newfolder.h"
#include "noon.h"
#include "player/LocalCacheData.h"
#include "sandbox/GameServer.h"
#include "sandbox/web/WebServer.h"
#include "stage.h"

inline CsvManager& ServerTables() {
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
    server.now = FromNoon;
    NetManager::host = web.http.Address();
    LocalCacheData::sdkuser.reset();
    LocalCacheData::loginagreeXieyi = 0;
    game.emplace();
  }

  bool Until(const std::function<bool()>& reached, float seconds = 20) {
    for (; seconds > 0; seconds -= 0.033f) {
      // A thread of the client makes the connection. Frames pass too fast here for that thread, so
      // until it is done the server takes longer for each.
      const bool isConnecting = Varne::NetRunTime::Inst && Varne::NetRunTime::Inst->GetAgainNum();
      server.Step(isConnecting ? 20 : 1);
      web.http.Step();
      stage.Frame(0.033f);
      if (reached()) return true;
    }
    return false;
  }
  // Waits for the game's scene, which waits for its large pictures, which a thread paints.
  bool IsInGame() {
    return Until([&] {
      stage.pictures.Finish();
      return stage.scenes.Active() == gameScene;
    });
  }
  bool Sees(const std::string& path) {
    return Until([&] { return IsShown(path); });
  }
  bool Tap(const std::string& path) {
    const bool isThere = Until([&] { return stage.pointer.CanTap(path); });
    return stage.pointer.Tap(path) && isThere && Until([] { return true; });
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

  // Goes on from the first start to the login screen.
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

  // Ends the client and starts it again on the same device.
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

  const std::string hint = "Notices/HintPanel", notice = "Alerts/TipsTanKuangPanel/Text",
                    closeNotice = "Alerts/TipsTanKuangPanel/sureBtn";
  std::string playersFolder;
  GameServer server{playersFolder, ServerTables()};
  WebServer web{playersFolder, server.Port()};
  std::optional<Game> game;
};
