/*
 * Names the server groups and stores the server that the player picks. The login screen is only
 * updated if it exists, but the choice is kept either way.
 */
#include "core/ToolManager.h"
#include "login/LoginPanel.h"
#include "net/AppConst.h"
#include "net/GlobleIPConfig.h"
#include "player/PlayerInfoForSocket.h"

std::string ToolManager::GetApplicationName(int type) {
  if (type == 1)
    return PlayerInfoForSocket::_instance->CheckAppStoreShenhe() ? "全球华语区 " : "内部技术区 ";
  // Every type except 1 and 2 ends up here with the last name, for example 0 or 3.
  return type == 2 ? "天劫区 " : "电信一区 ";
}

// Chooses the server for the next connection, and names it on the login screen.
void Varne::GlobleIPConfig::SelectServer(const ServerConfigData& server) {
  currentServerData = server;
  s_LoginServer = server.ip;
  // Login and game use the same port, so both must change together.
  s_GameServerPort = s_LoginServerPort = server.port;
  if (LoginPanel::_instance)
    LoginPanel::_instance->SerCurrentServerBtnText(
        ToolManager::GetApplicationName(server.applicationType) + " " + server.serverName +
        (server.id == AppConst::newServer.id ? "(新)" : ""));
}
