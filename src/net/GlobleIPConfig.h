#pragma once

#include <string>

namespace Varne {

// Where the chosen server is.
struct GlobleIPConfig {
  static inline std::string s_LoginServer = "127.0.0.1";
  static inline int s_GameServerPort = 4001, serverId = 1;
};

}  // namespace Varne
