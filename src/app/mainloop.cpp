#include "core/Main.h"
#include "core/WaitServerDataRet.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "features/ruins/MyTileMapManager.h"
#include "login/CreateCharacterPanel.h"
#include "login/DramaStartGame.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/days.h"
#include "ui/SureDialoguePanel.h"
#include "ui/TipsTanKuangPanel.h"

using Varne::GlobleIPConfig;
using Varne::NetRunTime;

namespace {

constexpr float connectSeconds = 5, enterSeconds = 10;
constexpr float m_nClientSendHearBeatTime = 10;  // seconds
constexpr uint32_t m_nReconectTime = 30000;      // milliseconds
constexpr const char *noConnection = "链接失败",
                     *noConnectionText = "当前网络无法连接，请稍后重试！";

float SecondsSinceStart() {
  return float(Device::Ticks()) / 1000;
}

void GiveUp(const std::string& title, const std::string& text) {
  NetRunTime::Inst->StopServerConnect();
  WaitServerDataRet::ForceHide();
  TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, title, text);
}

bool IsPastLogin() {
  const auto isShown = [](const auto& panel) { return panel && panel->IsShown(); };
  return PlayerInfoForSocket::_instance->isEnterGame || isShown(MyTileMapManager::_instance) ||
         isShown(CreateCharacterPanel::_instance) || isShown(DramaStartGame::_instance);
}

// Tells a player on the login screen that the connection has ended, but only if he was entering the
// game. `isWaiting` is true if he was still waiting for the server to let him in.
void ReportFailedLogin(bool isWaiting) {
  LogicModel& model = *LogicModel::Instance;
  const bool isLoading = model.GetLoginGameStatus();  // the server has let him in
  if (isWaiting || isLoading) GiveUp(noConnection, noConnectionText);
  model.SetLoginGameStatus(false);
}

bool MayOfferReconnect() {
  const NetRunTime& net = *NetRunTime::Inst;
  const bool isConnecting = net.GetAgainNum() > 0;
  const bool wasKicked = Main::m_bIsOtherLogin;  // the server doesn't want him back
  // Reconnecting leads straight into the game, so the opening story has to end first.
  const bool isInStory = DramaStartGame::_instance && DramaStartGame::_instance->IsTelling();
  return !net.IsConnected() && !isConnecting && !wasKicked && !isInStory;
}

// Asks the player whether to reconnect, unless he is being asked already.
void AskToReconnect(int timesBefore) {
  constexpr const char* question = "duanwangChoanglian";
  if (SureDialoguePanel::Asks(question)) return;
  WaitServerDataRet::ForceHide();
  // As `parama` isn't negative, the button OK also logs him in again.
  SureDialoguePanel::Show("断网重连", "您的网络断开了，是否重新连接？", question,
                          {.parama = timesBefore});
}

}  // namespace

void Main::OnCreate() {
  m_bConnect = m_bSendEnterGame = m_bIsOtherLogin = m_bMainUpdateFlag = false;
  m_nPreClientSendHearBeatTime = Device::Ticks();
}

void Main::SetGameServerTime(int gameTime) {
  m_nServerTime = gameTime;
  unansweredHeartBeats = 0;
  currentHeartTime = 0;
  tick0 = Device::Ticks();
}

int Main::GetUnityTicksInTwoServerTimeJIange() const {
  return static_cast<int>((Device::Ticks() - tick0) / 1000);
}

DateTime Main::GetGameServerTimeDateTime() const {
  return DateTime::InChina(m_nServerTime);
}

int Main::GetGameServerWeekDay() const {
  return DateTime::InChina(int64_t{m_nServerTime} - dawn * 3600).DayOfWeek();
}

void Main::OnConnectedToServer() {
  m_bConnect = m_bSendEnterGame = true;
  ++m_nConnectTimes;
}

// Connects to the game server, enters the game and watches the connection. Until the player has
// chosen a server (m_bMainUpdateFlag), only the clock runs.
void Main::OnFrame(float frameTime) {
  frameSeconds = frameTime;
  TickClock(frameTime);
  if (!m_bMainUpdateFlag) return;
  m_GameUpdate.Running(SecondsSinceStart(), frameTime);
  if (std::exchange(m_bConnect, false)) Connect();
  WatchConnecting(frameTime);
  RunHandlers();
  if (m_bSendEnterGame && NetRunTime::Inst->IsConnected()) EnterGame();
  WatchEntering(frameTime);
  if (NetRunTime::Inst->IsConnected()) SendHeartBeat(frameTime);
  OfferReconnect();
}

void Main::OnFrameEnd() {
  m_GameUpdate.LastUpdate(SecondsSinceStart(), frameSeconds);
}

// currentHeartTime counts the seconds since the server's last reply to a heartbeat.
void Main::TickClock(float frameTime) {
  timer += frameTime;
  if (timer < 1) return;
  timer -= 1;
  ++currentHeartTime;
}

// Begins to connect. With bstartconnet01, WatchConnecting checks that it doesn't take too long.
void Main::Connect() {
  if (NetRunTime::Inst->IsConnected()) return;
  constexpr int attempts = 5;
  NetRunTime::Inst->ReConnectSever(GlobleIPConfig::s_LoginServer, GlobleIPConfig::s_GameServerPort,
                                   attempts);
  unansweredHeartBeats = 0;
  bstartconnet01 = true;
  timer_connet01 = 0;
}

// Gives up if the server can't be reached in time, and tells the player.
void Main::WatchConnecting(float frameTime) {
  if (NetRunTime::Inst->IsConnected()) bstartconnet01 = false;
  if (!bstartconnet01) return;
  timer_connet01 += frameTime;
  if (timer_connet01 < connectSeconds) return;
  bstartconnet01 = false;
  GiveUp(noConnection, noConnectionText);
}

void Main::RunHandlers() {
  for (const Callback<>& gone : std::exchange(CacheEventHandler, {})) {
    const auto found = std::ranges::find(MainEventHandler, gone);
    if (found != MainEventHandler.end()) MainEventHandler.erase(found);
  }
  for (const Callback<>& handler : std::vector(MainEventHandler)) handler();
}

// Asks to enter the game. With bstarttimer_reconnet, WatchEntering gives up if no reply comes.
void Main::EnterGame() {
  m_bSendEnterGame = false;  // so that OnFrame doesn't ask again
  m_bIsOtherLogin = false;   // even if the server kicked him before, he may reconnect from now on
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  LogicModel::Instance->CTosEnterGame(player.userID, player.mtKey, player.sKey,
                                      GlobleIPConfig::currentServerData.id);
  bstarttimer_reconnet = true;
  timer_reconnet = 0;
}

void Main::WatchEntering(float frameTime) {
  if (!bstarttimer_reconnet) return;
  timer_reconnet += frameTime;
  if (timer_reconnet < enterSeconds) return;
  bstarttimer_reconnet = false;
  GiveUp("未知异常", "未知异常，进入游戏服务器失败，请稍后重试！");
}

// Sends a heartbeat every ten seconds. If the server has stopped replying, ends the connection.
void Main::SendHeartBeat(float frameTime) {
  m_nClientSendHearBeatTimeCount += frameTime;
  const bool isDue = m_nClientSendHearBeatTimeCount > m_nClientSendHearBeatTime;
  // While the program is suspended, there are no frames to count the time, but the clock goes on.
  const uint32_t now = Device::Ticks();
  const bool isOverdue = now - m_nPreClientSendHearBeatTime >= m_nReconectTime;
  if (!isDue && !isOverdue) return;
  m_nClientSendHearBeatTimeCount = 0;
  m_nPreClientSendHearBeatTime = now;
  // After a suspension, the last reply is old anyway. So two heartbeats must also be unanswered.
  const int secondsSinceReply = GetUnityTicksInTwoServerTimeJIange();
  if (unansweredHeartBeats >= 2 && secondsSinceReply >= 20) {
    Log::Warning("the server has stopped answering");
    return NetRunTime::Inst->StopServerConnect();
  }
  ++unansweredHeartBeats;  // until the reply comes
  LogicModel::Instance->CTosHeartBeat();
}

// If the connection to the game server has ended, asks the player whether to reconnect.
void Main::OfferReconnect() {
  if (!MayOfferReconnect()) return;
  const bool wasEnteringGame = bstarttimer_reconnet;
  bstarttimer_reconnet = false;  // the server can't let him in any more
  // On the login screen, he isn't asked, because he can log in again there.
  if (!IsPastLogin()) return ReportFailedLogin(wasEnteringGame);
  // After he has tapped OK, the client asks the account service to let him in again. The reply
  // either connects him, or tells him why it can't. Until then, there is nothing to do here.
  const bool awaitsAccountService = LogicModel::Instance->bSureDialogue;
  if (!awaitsAccountService) AskToReconnect(m_nConnectTimes);
}
