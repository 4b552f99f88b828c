#include "app/start.h"

#include "app/features.h"
#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "core/TimeManager.h"
#include "core/WaitServerDataRet.h"
#include "engine/Stage.h"
#include "login/LoginPanel.h"
#include "login/LoginScenery.h"
#include "login/QidongPanel.h"
#include "login/UpdateChecker.h"
#include "net/LogicModel.h"
#include "player/LocalCacheData.h"
#include "sdk/GameSDKListener.h"
#include "ui/ClickUIManager.h"
#include "ui/SureDialoguePanel.h"
#include "ui/TipsTanKuangPanel.h"

namespace {

// Some objects outlive the scenes; a later start-up scene finds them there.
template <class... Components>
void MakeKept(SceneObject& root, const char* name) {
  SceneObject& object = root.Make(name);
  object.KeepAcrossScenes();
  (object.Add<Components>(), ...);
}

void ShowNotice(const std::string& title) {
  WaitServerDataRet::ForceHide();
  TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, title,
                          title == "链接失败" ? "当前网络无法连接，请稍后重试！"
                                              : "未知异常，进入游戏服务器失败，请稍后重试！");
}

void OfferReconnect() {
  if (LogicModel::Instance->bSureDialogue || SureDialoguePanel::Asks("duanwangChoanglian")) return;
  SureDialoguePanel::Show("断网重连", "您的网络断开了，是否重新连接？", "duanwangChoanglian",
                          {.parama = Main::_instance->m_nConnectTimes});
}

void MakeStartScene(SceneObject& root) {
  if (!Bootstrap::_instance) MakeKept<Bootstrap, GameSDKListener>(root, "Bootstrap");
  if (!Main::_instance) {
    MakeKept<Main, TimeManager, LogicModel, NetManager>(root, "Main");
    Main::_instance->onNotice.Add({Main::_instance.Get(), ShowNotice});
    Main::_instance->onReconnectOffer.Add({Main::_instance.Get(), OfferReconnect});
  }
  if (!ClickUIManager::_instance) MakeKept<ClickUIManager>(root, "ClickUIManager");
  root.Make("UpdateChecker").Add<UpdateChecker>();
  SceneObject& scenery = MyUiManger::LayerObject(Layer::Page).Make("scenery");
  scenery.SetPlacement({{0, 0}, {1, 1}});
  scenery.Add<LoginScenery>();
  // After a logout the tables are there, and the player has seen the first screens.
  if (ClickUIManager::_instance && ClickUIManager::_instance->isLoginOut) {
    PlayerInfoForSocket::_instance->ClearData();
    LoginPanel::Instance().Show();
    return LoginPanel::Instance().InitLogin();
  }
  LoginPanel::Instance();
  QidongPanel::Instance().Show();
}

}  // namespace

Game::Game() {
  RegisterFeatures();
  // One host serves all of the web.
  Bootstrap::hfsUrl = NetManager::host + "res/";
  Bootstrap::hfsCheckUrl = NetManager::host + "update.txt";
  LocalCacheData::ReadAccountInfo();
  Scenes::Add("001", MakeStartScene);
  Stage::Get().scenes.Load("001");
}

void Bootstrap::OnCreate() {
  Object().KeepAcrossScenes();
}

void Bootstrap::OnFirstFrame() {}
