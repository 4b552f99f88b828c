/*
 * Registers the main screen's scene and panels, and builds that scene on demand.
 * RegisterMainScreen only hands MakeGameScene over as a callback under the name "003", and the
 * panels it registers with MadeWith carry the same name. It also hooks up a handler that clears
 * per-role state on PlayerChange::Reset.
 */
#include "core/AudioSourceManager.h"
#include "core/Notifier.h"
#include "core/PassthoughEffect.h"
#include "engine/Scenes.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/GamePlayingManager.h"
#include "ui/RedDotConfig.h"
#include "ui/YinDaoManager.h"
#include "ui/mainscreen/DoufaPanel.h"
#include "ui/mainscreen/HomePanel.h"
#include "ui/mainscreen/MainTitlePanel.h"
#include "ui/mainscreen/mainscreen.h"

namespace {

// The game itself: every panel that listens from the start, and the frame around them.
void MakeGameScene(SceneObject& root) {
  root.Make("GamePlayingManager").Add<GamePlayingManager>();
  root.Make("music").Add<AudioSourceManager>();
  root.Make("passage").Add<PassthoughEffect>();
  // This name must stay equal to the one in Scenes::Add and MadeWith below.
  MyLauncher::MakeFor("003");
  MyLauncher::Show("CombatPanel");
  MyLauncher::Show("MainTitlePanel");
  MyLauncher::Show("MenuBtn");
}

}  // namespace

void RegisterMainScreen() {
  Scenes::Add("003", MakeGameScene, {"hills", "page"});
  MyLauncher::Add<MainTitlePanel>("MainTitlePanel").On(Layer::Bar).MadeWith("003");
  RegisterMenuBtn();
  MyLauncher::Add<HomePanel>("HomePanel", "主页").MadeWith("003");
  MyLauncher::Add<DoufaPanel>("DoufaPanel", "社交");
  RegisterMenuPanel();
  RegisterVolmnPanel();
  RegisterRoutes();

  const auto forgetRole = [] {
    YinDaoManager::LeaveYinDao();
    RedDotConfig::clear();
  };
  // The instance is read once, at registration. The handler captures nothing, so it can run after
  // this function has returned.
  Notifier::Reg(PlayerChange::Reset, {PlayerInfoForSocket::_instance.Get(), forgetRole});
}
