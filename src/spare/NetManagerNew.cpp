#include "spare/NetManagerNew.h"

#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Schedule.h"
#include "net/AppConst.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/frame.h"
#include "spare/ProtoDic.h"

using namespace GameServerMessage;
using Proto::ProtoDic;

void NetManagerNew::OnCreate() {
  tick0 = m_nPreClientSendHearBeatTime = Device::Ticks();
  AddHandler<TocHeartBeat>(this, [this](const TocHeartBeat& reply) {
    m_nGameServerTime = reply.gameTime;
    tick0 = Device::Ticks();
  });
}

void NetManagerNew::SendConnect(bool bIsLogin) {
  connection = std::make_unique<Connection>(
      bIsLogin ? AppConst::LoginSocketAddress : AppConst::SocketAddress,
      bIsLogin ? AppConst::LoginSocketPort : AppConst::SocketPort, false, ProtoDic::Open);
}

void NetManagerNew::ReConnect(bool bIsLogin) {
  DisConnect();
  After(3, {this, [=, this] { SendConnect(bIsLogin); }});
}

void NetManagerNew::Reconect() {
  constexpr float secondsToConnect = 5;  // ReConnect waits for three of them
  ReConnect(/*bIsLogin=*/false);
  After(secondsToConnect, {this, &NetManagerNew::EnterGame});
}

void NetManagerNew::EnterGame() {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  SendMessage(TosEnterGame{.UserID = player.userID, .mtKey = player.mtKey, .sKey = player.sKey},
              gameRootID, gameMainID);
}

// Returns the bytes to send for a message: their number, rootID and mainID, the id of the message's
// type, and the content. rootID and mainID are the same for all messages to the game server. The
// result is empty if the server doesn't know this type, or if the message is too long.
std::string NetManagerNew::Frame(const wire::Schema& type, const void* message, int rootID,
                                 int mainID) {
  const int typeID = ProtoDic::GetProtoIdByProtoType(type);
  if (typeID == 0) return {};
  std::string content;
  AppendNumber(content, uint16_t(rootID));
  AppendNumber(content, uint16_t(mainID));
  constexpr int lastLoginType = 8;  // the server expects messages for the login without their type
  if (typeID > lastLoginType) AppendNumber(content, uint16_t(typeID));
  content += Encode(type, message);
  if (content.size() > UINT16_MAX) return {};
  std::string frame;
  AppendNumber(frame, uint16_t(content.size()));
  return frame + content;
}

void NetManagerNew::SendMessage(const wire::Schema& type, const void* message, int rootID,
                                int mainID) {
  const std::string frame = Frame(type, message, rootID, mainID);
  if (frame.empty()) return Log::Error("不存协议类型");
  if (!IsConnect() || !connection->Send(frame)) Log::Error("client.connected----->>false");
}

void NetManagerNew::CTosHeartBeat() {
  SendMessage(TosHeartBeat{}, gameRootID, gameMainID);
}

// Passes the messages that have arrived to the functions that handle their type.
void NetManagerNew::OnFrame(float seconds) {
  SendHeartBeatInTime(seconds);
  if (!connection) return;
  if (connection->GetState() == Connection::State::Closed) {
    Log::Error("OnDisconnected: {}", connection->Error());
    return DisConnect();
  }
  for (const Received& reply : connection->Collect()) {
    if (!reply.complaint.empty()) Log::Error("{}", reply.complaint);
    // This goes through a copy, so that a handler can change the list.
    for (const Handler& handler : std::vector(handlers))
      if (handler.type == reply.schema) handler.work(reply.message.get());
  }
}

// Sends a heartbeat every ten seconds. `seconds` is the time since the last frame. The real time
// counts as well, because a suspended program has no frames.
void NetManagerNew::SendHeartBeatInTime(float seconds) {
  constexpr float m_nClientSendHearBeatTime = 10;
  constexpr uint32_t m_nReconectTime = 30000;  // milliseconds
  m_nClientSendHearBeatTimeCount += seconds;
  const uint32_t now = Device::Ticks();
  const bool isDue = m_nClientSendHearBeatTimeCount > m_nClientSendHearBeatTime;
  const bool isOverdue = now - m_nPreClientSendHearBeatTime >= m_nReconectTime;
  if (!isDue && !isOverdue) return;
  m_nClientSendHearBeatTimeCount = 0;
  m_nPreClientSendHearBeatTime = now;
  if (IsConnect()) CTosHeartBeat();
}

int NetManagerNew::GetTicksSinceHeartbeat() const {
  return int((Device::Ticks() - tick0) / 1000);
}
