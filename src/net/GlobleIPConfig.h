#pragma once

#include "net/ServerConfigData.h"

namespace Varne {

// The selected game server. Despite its name, s_LoginServer is the address of this server.
struct GlobleIPConfig {
  static inline std::string s_LoginServer = "127.0.0.1";
  static inline int s_GameServerPort = 4001, s_LoginServerPort = 6002;
  static inline ServerConfigData currentServerData;

  static void SelectServer(const ServerConfigData& temp);
};

}  // namespace Varne
