#include "net/AppConst.h"

#include <unistd.h>

#include "core/Bootstrap.h"
#include "engine/Log.h"
#include "net/GlobleIPConfig.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/servers.h"

namespace {

constexpr int technicalZone = 1, localServer = 301;

std::string NameOfThisMachine() {
  char name[256] = "";
  gethostname(name, sizeof name - 1);
  return name;
}

}  // namespace

void AppConst::SetServerData(int serverid01, int serverid02, Servers serverconfigdata) {
  serverID01 = serverid01;
  serverID02 = serverid02;
  serverConfigData = std::move(serverconfigdata);
  if (serverConfigData.empty()) return Log::Error("the account service lists no game server");

  // Selects the newest open server. If none is open, a fixed server stays selected.
  auto chosen = serverConfigData.find(Bootstrap::bZelphu ? 3001 : 1001);
  if (chosen == serverConfigData.end()) chosen = serverConfigData.begin();
  for (auto each = serverConfigData.begin(); each != serverConfigData.end(); ++each) {
    ServerConfigData& server = each.value();
    if (server.applicationType == newestZone && server.isShow == 1 &&
        server.index > chosen->second.index)
      chosen = each;
    if (server.applicationType == technicalZone && server.id == localServer &&
        Bootstrap::bLocalTest)
      server.ip = NameOfThisMachine();
  }
  const Ref<PlayerInfoForSocket>& player = PlayerInfoForSocket::_instance;
  if (player && player->CheckAppStoreShenhe()) serverID01 = reviewServer;
  const auto last = serverConfigData.find(serverID01);
  if (last != serverConfigData.end())
    chosen = last;
  else
    serverID01 = 0;
  Varne::GlobleIPConfig::SelectServer(chosen->second);
}
