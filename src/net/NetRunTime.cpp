#include "net/NetRunTime.h"

#include "engine/Log.h"

namespace Varne {

constexpr float attemptPause = 3;

void NetRunTime::ReConnectSever(std::string strNewIp, int iPort, int nAgainNums) {
  StopServerConnect();
  host = std::move(strNewIp);
  port = iPort;
  attempts = nAgainNums;
}

void NetRunTime::StopServerConnect() {
  attempts = 0;
  pause = 0;
  if (connection) Disconnect();
}

void NetRunTime::Disconnect() {
  connection.reset();
  isConnected = false;
  queued.clear();
  OnDisconnect();
}

bool NetRunTime::SendMessage(const Envelope& envelope, std::string_view body) {
  if (!isConnected) return false;
  if (writer.Append(queued, envelope.header, body)) return true;
  Log::Error("{} is too long to be sent: {} bytes", envelope.name, body.size());
  return false;
}

// Called at the beginning of each frame, to handle what the server has sent.
void NetRunTime::SingletonBeforeUpdate(float /*fTime*/, float fDTime) {
  isConnected = connection && connection->GetState() == Connection::State::Open;
  if (!isConnected) return TryConnect(fDTime);
  attempts = 0;
  for (const Received& reply : connection->Collect()) {
    if (!reply.complaint.empty())
      Log::Warning("{}", reply.complaint);
    else
      OnRecv(reply);
    if (!connection) return;  // the reply ended the connection
  }
}

void NetRunTime::SingletonAfterUpdate(float /*fTime*/, float /*fDTime*/) {
  if (queued.empty()) return;
  if (connection->Send(queued)) return queued.clear();
  Log::Error("the connection accepts no more requests");
  StopServerConnect();
}

// Called in each frame without a connection. After a failure, waits a moment and tries again.
void NetRunTime::TryConnect(float frameTime) {
  const bool hasFailed = connection && connection->GetState() == Connection::State::Closed;
  if (connection && !hasFailed) return;  // it is still being opened, or has opened just now
  if (hasFailed) {
    Log::Warning("服务器连接失败！！:error{}", connection->Error());
    Disconnect();
  }
  pause -= frameTime;
  // Without attempts left, there is no connection until the game asks for a new one.
  if (attempts == 0 || pause > 0) return;
  --attempts;
  pause = attemptPause;
  connection = std::make_unique<Connection>(host, port, ciphers);
}

}  // namespace Varne
