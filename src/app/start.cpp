#include "app/start.h"

#include "app/features.h"
#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/Main.h"
#include "core/TimeManager.h"
#include "core/scenes.h"
#include "engine/Log.h"
#include "engine/Sounds.h"
#include "engine/Stage.h"
#include "login/LoginPanel.h"
#include "login/LoginScenery.h"
#include "login/QidongPanel.h"
#include "login/UpdateChecker.h"
#include "login/YonghuXieyiPanel.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/LocalCacheData.h"
#include "sdk/GameSDKListener.h"
#include "sdk/GmInf.h"
#include "tools/DebugView.h"
#include "tools/Test.h"
#include "ui/ClickUIManager.h"
#include "ui/GameCanvasScale.h"

namespace {

// Creates an object that stays when the scene changes. After a logout, it exists already.
template <class First, class... More>
void MakeKept(SceneObject& root, const char* name) {
  if (First::_instance) return;
  SceneObject& object = root.Make(name);
  object.KeepAcrossScenes();
  object.Add<First>();
  (object.Add<More>(), ...);
}

void MakeScenery() {
  SceneObject& scenery = MyUiManger::LayerObject(Layer::Page).Make("scenery");
  scenery.SetPlacement({{0, 0}, {1, 1}});
  scenery.Add<LoginScenery>();
}

void MakeMusic(SceneObject& root) {
  AudioSource& music = root.Make("music").Add<AudioSource>();
  music.name = "start";
  if (LocalCacheData::isBgmOpen) music.Play();
}

// Opens the login after a logout, without loading the game's data again.
void ReturnToLogin() {
  Log::Info("注销以后，调用登陆");
  PlayerInfoForSocket::_instance->ClearData();
  YonghuXieyiPanel::Instance().SetRead(true);
  LoginPanel::Instance().Show();
  LoginPanel::Instance().InitLogin();
}

// Makes the objects that exist for as long as the program, and shows the start screen. There are
// two editions of the game. Players of the publisher's one (bZelphu) have their accounts there.
void MakeStartScene(SceneObject& root) {
  // The account service wants to know from whom the player has got the game.
  if (Bootstrap::bZelphu) ChannelSDK::channelName = ChannelSDK::issuerName = "zelphu";
  MakeKept<Bootstrap, GameSDKListener>(root, "Bootstrap");
  MakeKept<Main, TimeManager, LogicModel, NetManager>(root, "Main");
  MakeKept<ClickUIManager, GameCanvasScale>(root, "ClickUIManager");
  MakeKept<Test>(root, "Test");
  if (NetManager::isTestVersion) MakeKept<DebugView>(root, "DebugView");
  if (Bootstrap::bZelphu) Zelph::GmInf::Begin();  // prepares the login at the publisher
  root.Make("UpdateChecker").Add<UpdateChecker>();
  MakeScenery();
  MakeMusic(root);
  if (ClickUIManager::_instance->isLoginOut) return ReturnToLogin();
  LoginPanel::Instance();  // makes the panel, which appears behind the start screen
  QidongPanel::Instance().Show();
}

}  // namespace

Game::Game() {
  Stage::Get().frameRate = 30;
  LocalCacheData::ReadAccountInfo();
  Varne::Network::InitModule();
  RegisterFeatures();
  Bootstrap::hfsUrl = NetManager::host + "res/";
  Bootstrap::hfsCheckUrl = NetManager::host + "update.txt";
  Scenes::Add(loginScene, MakeStartScene);
  Stage::Get().scenes.Load(loginScene);
}

Game::~Game() {
  Varne::Network::UnInitModule();
}
