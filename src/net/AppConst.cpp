#include "net/AppConst.h"

#include <unistd.h>

#include "core/Bootstrap.h"
#include "engine/Log.h"
#include "net/GlobleIPConfig.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/servers.h"

namespace {

constexpr int technicalZone = 1, localServer = 301;
// The servers that are selected if no other one is open.
constexpr int fixedServer = 1001, publishersFixedServer = 3001;

std::string NameOfThisMachine() {
  char name[256] = "";
  gethostname(name, sizeof name - 1);
  return name;
}

// For local tests, replaces the address of the local server by this machine's name.
void UseThisMachine(AppConst::Servers& servers) {
  for (auto each = servers.begin(); each != servers.end(); ++each) {
    ServerConfigData& server = each.value();
    if (server.applicationType == technicalZone && server.id == localServer)
      server.ip = NameOfThisMachine();
  }
}

// Returns the newest open server, or a fixed one if none is open.
const ServerConfigData& NewestOpen(const AppConst::Servers& servers) {
  const auto fixed = servers.find(Bootstrap::bZelphu ? publishersFixedServer : fixedServer);
  const ServerConfigData* newest = &(fixed == servers.end() ? servers.begin() : fixed)->second;
  for (const auto& [id, server] : servers)
    if (server.applicationType == newestZone && server.isShow == 1 && server.index > newest->index)
      newest = &server;
  return *newest;
}

}  // namespace

// Stores the list of game servers, and selects the one where the player was last (`serverid01`). A
// new player gets the newest open one.
void AppConst::SetServerData(int serverid01, int serverid02, Servers serverconfigdata) {
  serverID01 = serverid01;
  serverID02 = serverid02;  // where he was before that, which nothing uses yet
  serverConfigData = std::move(serverconfigdata);
  if (serverConfigData.empty()) return Log::Error("the account service lists no game server");

  if (Bootstrap::bLocalTest) UseThisMachine(serverConfigData);
  const Ref<PlayerInfoForSocket>& player = PlayerInfoForSocket::_instance;
  // While an app store reviews this version, the game uses the server for its reviewers.
  if (player && player->CheckAppStoreShenhe()) serverID01 = reviewServer;
  const auto last = serverConfigData.find(serverID01);
  if (last != serverConfigData.end()) return Varne::GlobleIPConfig::SelectServer(last->second);
  serverID01 = 0;  // the player is new, or his server is no longer listed
  Varne::GlobleIPConfig::SelectServer(NewestOpen(serverConfigData));
}
