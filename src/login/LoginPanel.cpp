#include "login/LoginPanel.h"

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "core/Notifier.h"
#include "core/WaitServerDataRet.h"
#include "core/scenes.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "login/AccountInfoPanel.h"
#include "login/BrennicPanel.h"
#include "login/CreateCharacterPanel.h"
#include "login/HintPanel.h"
#include "login/LoginGongGaoPanel.h"
#include "login/ShiMingRenZhengPanel.h"
#include "login/XieYiPanel.h"
#include "login/texts.h"
#include "net/AppConst.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/LocalCacheData.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/servers.h"
#include "sdk/AdHelper.h"
#include "sdk/GmInf.h"
#include "ui/TipsTanKuangPanel.h"
#include "ui/shared.h"

using Varne::GlobleIPConfig;

namespace {

bool IsPublisherBuild() {
  return Bootstrap::bZelphu;
}

// Tells the player why he can't enter the game. Returns false.
bool Refuse(const std::string& title, const std::string& text) {
  TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, title, text);
  return false;
}

// While an app store reviews the game, its reviewers play on a server of their own.
bool IsReviewer() {
  return GlobleIPConfig::currentServerData.id == reviewServer &&
         PlayerInfoForSocket::_instance->CheckAppStoreShenhe();
}

void CountAsAdult(PlayerInfoForSocket& player) {
  player.ZhenShiYear = PlayerYearState::OK;
  player.bShiMing = true;
  player.playerYear = 19;
}

// Opens the screen of the app store's SDK, where players log in with their accounts at the store.
// The SDK calls them guests, because they use neither QQ nor WeChat.
void OpenStoreLogin() {
  ChannelSDK::Login(AppConst::SDK_TYPE_GUEST);
}

// Opens the publisher's own screen, where players log in with their accounts at the publisher.
void OpenPublisherLogin() {
  WaitServerDataRet::Show();
  Zelph::GmInf::doQdLogin();
}

}  // namespace

void LoginPanel::OnCreate() {
  loginInfoText.SetText("账号登陆");
  (IsPublisherBuild() ? xuke01 : xuke02).SetActive(false);
  shimingBtn.SetActive(false);
  Notifier::Reg<SDKUser>("__sdk_login_ok", {this, &LoginPanel::PostLoginedUser});
}

void LoginPanel::OnFirstFrame() {
  Bootstrap::SetWindowHeight(Object(), 0);
}

// Fills the login screen, and tries to log the player in without a tap.
void LoginPanel::InitLogin() {
  CheckSdkLogin();
  tipsText.SetText("游戏素材均受著作权保护，未经许可不得转载\n玩家QQ群：{}",
                   NetManager::_instance->qqUIN);
  resVersionText.SetText("资源版本：{}", Bootstrap::resVersion);
  versionText.SetText("v{}，作者：澜汐工坊", NetManager::version);
  ShowLoginChosenPanel();
  LocalLogin();
}

// --- The ways to log in ---

void LoginPanel::ShowLoginChosenPanel() {
  xiufuBtn.SetActive(true);
  CheckSdkLogin();
  loginFinishPanel.SetActive(false);
  shimingBtn.SetActive(false);
}

// Shows the login button, or opens the app store's login at once if its SDK wants no buttons.
void LoginPanel::CheckSdkLogin() {
  if (IsPublisherBuild()) return shenheLoginBtn.SetActive(true);  // its only button
  // The panel for the game's own accounts also has buttons that depend on the store's SDK.
  if (BrennicPanel::_instance) BrennicPanel::_instance->CheckSdkLogin();
  // loginViewFlag has a bit for each button that the SDK wants.
  const bool needsNoButton = ChannelSDK::isLoginEnabled && ChannelSDK::loginViewFlag == 0;
  shenheLoginBtn.SetActive(!needsNoButton);
  if (needsNoButton) OpenStoreLogin();
  RefreshGridLayout();
}

void LoginPanel::RefreshGridLayout() {
  SpreadButtons(_gridLayoutGroup, {&accLoginBtn, &qqLoginBtn, &wxLoginBtn}, 120, 25);
}

// Logs in automatically, usually with the last account on this device.
void LoginPanel::LocalLogin() {
  if (IsPublisherBuild() && Bootstrap::bZelphuZhuXiao) return;  // the player has just logged out
  if (IsPublisherBuild() && Bootstrap::bZelphuChangeAccount) return OpenPublisherLogin();

  mayPostLogin = true;  // PostLoginedUser() waits for this
  // An app store's SDK may have logged the player in while the game was still loading.
  if (loginedUser) return PostLoginedUser();
  // In some editions, the SDK chooses the account.
  if (!AdHelper::clientAutoLoginEnable) return ChannelSDK::Login(AppConst::SDK_TYPE_AUTO);

  if (!LocalCacheData::ReadAccountInfo("accountInfo") || !LocalCacheData::sdkuser) return;
  BrennicPanel::Instance().FillIn();  // if this login fails, the player needn't type the account
  WaitServerDataRet::Show();
  NetManager::_instance->PostLoginInfo(*LocalCacheData::sdkuser, /*isLocalLogin=*/1);
}

void LoginPanel::PostLoginedUser() {
  if (!mayPostLogin || !loginedUser) return;
  WaitServerDataRet::Show();
  NetManager::_instance->PostLoginInfo(*std::exchange(loginedUser, {}), /*isLocalLogin=*/0);
}

// Logs in in the way that the tapped button stands for: by QQ, by WeChat or with an account.
void LoginPanel::OnLoginChosenBtnClick(const std::string& name) {
  // The SDK's screens open without a waiting animation, because the player may stay there long.
  if (name == "qqLoginBtn") return ChannelSDK::Login(AppConst::SDK_TYPE_QQ);
  if (name == "wxLoginBtn") return ChannelSDK::Login(AppConst::SDK_TYPE_WX);
  // The other buttons are for accounts at the publisher, at the app store or at the game itself.
  if (IsPublisherBuild()) return OpenPublisherLogin();
  const bool areOurs = !ChannelSDK::isLoginEnabled ||
                       ChannelSDK::loginViewFlag & AppConst::LOGIN_VIEW_FLAG_GAME_GUEST;
  if (!areOurs) return OpenStoreLogin();
  Hide();
  BrennicPanel::Instance().Show();
}

// --- After the login ---

// Shows what a player can do who is logged in, but not in the game yet.
void LoginPanel::ShowLoginFinshPanel() {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const bool isUnderReview = player.CheckAppStoreShenhe();
  loginFinishPanel.SetActive(true);
  xiufuBtn.SetActive(false);
  shenheLoginBtn.SetActive(false);
  shimingBtn.SetActive(!player.bShiMing && !IsPublisherBuild() && !isUnderReview);
  // The box for the user agreement is ticked at first. A player who hasn't agreed before must tick
  // it himself, but not the reviewers of an app store.
  if (LocalCacheData::loginagreeXieyi == 0) toggoleChose.Set(false);
  if (isUnderReview) toggoleChose.Set(true);
}

void LoginPanel::SetLoginInfoBtn(const std::string& text) {
  loginInfoText.SetText(text);
}

void LoginPanel::SerCurrentServerBtnText(const std::string& text) {
  currentServerText.SetText(text);
  lineText.SetText(std::string(LengthOf(text) + 7, '_'));
}

void LoginPanel::ShowShimingBtn(bool isShown) {
  shimingBtn.SetActive(isShown);
}

// Nobody calls it yet.
void LoginPanel::SetFalsePanelForLoadingRes() {
  loginFinishPanel.SetActive(false);
  shenheLoginBtn.SetActive(false);
  xiufuBtn.SetActive(false);
}

void LoginPanel::LoginShow16Or18() {
  const bool isForAdults = IsPublisherBuild() && Zelph::NATIVE_CONFIG::qd == "huawei";
  tips18.SetActive(isForAdults);
  tips16.SetActive(!isForAdults);
}

void LoginPanel::OnToggleValueChanged(bool on) {
  LocalCacheData::loginagreeXieyi = on;
}

void LoginPanel::OnZhuxiaoBtnClick() {
  if (!IsPublisherBuild()) return AccountInfoPanel::Instance().Show();
  PlayerInfoForSocket::_instance->bFirstShow = false;
  BrennicPanel::Instance().FillIn();
  ShowLoginChosenPanel();
  ChannelSDK::Logout();
}

void LoginPanel::OnShimingBtnClick() {
  if (PlayerInfoForSocket::_instance->bShiMing) return HintPanel::Show("已实名认证成功");
  ShiMingRenZhengPanel::Instance().Show();
}

void LoginPanel::OnGonggaoBtnClick() {
  LoginGongGaoPanel::Instance().Show(PlayerInfoForSocket::_instance->bShiMing);
}

void LoginPanel::OnXieyiBtnClick(int type) {
  if (IsPublisherBuild()) return Zelph::GmInf::openWebviewUrl(std::to_string(type));
  XieYiPanel::Instance().ShowType(type);
}

void LoginPanel::OnBeianBtnClick() {
  if (clickPause.IsWaiting()) return Log::Info("多次点击无效！");
  OpenPage("https://beian.miit.gov.cn/");  // the public register where the game is filed
  clickPause = Pause(/*seconds=*/2, this);
}

// --- Entering the game ---

// Asks the account service to let the player into the chosen server.
void LoginPanel::OnEnterGameBtnClick() {
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  if (IsReviewer()) CountAsAdult(player);  // so that he can review the game at any hour
  if (!MayEnterGame()) return;
  if (!LogicModel::Instance->bDaunWangChongLian) player.ClearData();  // not for a reconnect
  const ServerConfigData& server = GlobleIPConfig::currentServerData;
  if (IsPublisherBuild()) Zelph::GmInf::onYWEnterGame(std::to_string(server.id), server.serverName);
  WaitServerDataRet::Show();
  // Loads the game scene early, so that its pictures are ready in time.
  Stage::Get().scenes.LoadInBackground(gameScene).mayActivate = false;
  NetManager::_instance->PostLSLoginUpdate();
}

// Returns whether the player can enter the chosen server now. If not, tells him why.
bool LoginPanel::MayEnterGame() {
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const ServerConfigData& server = GlobleIPConfig::currentServerData;
  if (!toggoleChose.IsOn())
    return Refuse(
        "用户协议",
        "亲爱的玩家您好，请先认真阅读并且同意《澜汐纪》用户协议以及《澜汐纪》用户隐私协议后方可使用"
        "本产品！");
  const bool isAgeKnown = player.ZhenShiYear != PlayerYearState::No;
  if (!isAgeKnown && IsPublisherBuild())  // there, the player tells his real name to the publisher
    return Refuse("实名认证", "应于国家新闻出版署通知，必须实名认证，方可进入游戏。");
  if (!isAgeKnown) {
    ShiMingRenZhengPanel::Instance().Show();  // asks for his real name, which tells his age
    return false;
  }
  if (server.isShow != 1)  // it is closed
    return Refuse("登陆错误", fmt::format("您选择的服务器 {}，暂时没有开放！", server.serverName));
  // Minors may only play at certain hours, and not for long.
  return player.IsPlayerDayTime(/*newtime=*/0);  // 0: his play time hasn't changed
}

// With these flags, Main connects to the chosen server in the next frame, and then enters the game.
void LoginPanel::StartEnterGame() {
  LocalCacheData::SaveAccountInfo();
  Varne::NetRunTime::Inst->StopServerConnect();  // to the server that he had chosen before
  Main::m_bMainUpdateFlag = Main::m_bConnect = Main::m_bSendEnterGame = true;
  WaitServerDataRet::Show();
  // If the connection is lost again, the player is asked again whether he wants to reconnect.
  LogicModel::Instance->bSureDialogue = false;
}

void LoginPanel::LoadGame() {
  Log::Info("STocUserInfoLoadOK 开始进入游戏");
  Stage::Get().scenes.LoadInBackground(gameScene).mayActivate = true;
}

void LoginPanel::ShowCreat() {
  Hide();
  WaitServerDataRet::ForceHide();
  CreateCharacterPanel::Instance().Show();
}
