#include "features/mainscreen/mainscreen.h"

#include "core/AudioSourceManager.h"
#include "core/Notifier.h"
#include "core/PassthoughEffect.h"
#include "core/scenes.h"
#include "engine/Scenes.h"
#include "features/combat/UIAction.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "features/mainscreen/DoufaPanel.h"
#include "features/mainscreen/GamePlayingManager.h"
#include "features/mainscreen/HomePanel.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "features/realm/XianJieChangeManager.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "sdk/AdHelper.h"
#include "ui/RedDotConfig.h"
#include "ui/SureDialoguePanel.h"

namespace {

// Creates everything that exists while the player is in the game.
void MakeGameScene(SceneObject& root) {
  root.Make("GamePlayingManager").Add<GamePlayingManager>();
  root.Make("music").Add<AudioSourceManager>();
  root.Make("passage").Add<PassthoughEffect>();
  root.Make("worlds").Add<XianJieChangeManager>();
  root.Make("guides").Add<YinDaoDramaManagers>();
  MyLauncher::MakeFor(gameScene);
  MyLauncher::Show("CombatPanel");
  MyLauncher::Show("MainTitlePanel");
  MyLauncher::Show("MenuBtn");
}

// The player's next role mustn't inherit the tutorials, the red dots and the way back from a fight.
void ForgetRole() {
  if (YinDaoDramaManagers::_instance) YinDaoDramaManagers::_instance->Object().Destroy();
  RedDotConfig::clear();
  UIAction::Forget();
}

}  // namespace

// Registers the scene of the game with its main page, the status bar and the menus.
void RegisterMainScreen() {
  Scenes::Add(gameScene, MakeGameScene, /*pictures=*/{"home", "page"});
  MyLauncher::Add<MainTitlePanel>("MainTitlePanel").On(Layer::Bar).MadeWith(gameScene);
  RegisterMenuBtn();
  MyLauncher::Add<HomePanel>("HomePanel", "主页").MadeWith(gameScene);
  MyLauncher::Add<DoufaPanel>("DoufaPanel", "社交");
  RegisterMenuPanel();
  RegisterVolmnPanel();
  RegisterRoutes();
  SureDialoguePanel::AddAction("ViewMedia", AdHelper::ShowStoneAd);
  Notifier::Reg(PlayerChange::Reset, {PlayerInfoForSocket::_instance.Get(), ForgetRole});
}
