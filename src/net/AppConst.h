#pragma once

#include <tsl/ordered_map.h>

#include "net/ServerConfigData.h"

// The list of game servers, and constants for the app store's SDK.
struct AppConst {
  // The game servers by their ids. The map keeps the order in which the account service lists them.
  using Servers = tsl::ordered_map<int, ServerConfigData>;

  // Only unused code reads these addresses. The real game servers are in serverConfigData.
  static inline std::string SocketAddress = "127.0.0.1", LoginSocketAddress = "127.0.0.1";
  static inline int SocketPort = 4001, LoginSocketPort = 6002;

  static inline int serverID01 = 0, serverID02 = 0;  // the player's last servers, 0 for none
  static inline ServerConfigData newServer;
  static inline Servers serverConfigData;

  static void SetServerData(int serverid01, int serverid02, Servers serverconfigdata);

  enum {
    SDK_TYPE_AUTO = -1,
    SDK_TYPE_GUEST = 0,
    SDK_TYPE_WX = 1,
    SDK_TYPE_ZFB = 2,
    SDK_TYPE_QQ = 3,
    SDK_TYPE_IOSPAY = 4,
    SDK_TYPE_ZELPHUPAY = 101
  };
  enum {  // the buttons of the login window
    LOGIN_VIEW_FLAG_GAME_GUEST = 1,
    LOGIN_VIEW_FLAG_SDK_GUEST = 2,
    LOGIN_VIEW_FLAG_QQ = 4,
    LOGIN_VIEW_FLAG_WX = 8
  };
  enum { SHARE_TYPE_USER = 1, SHARE_TYPE_ZONE = 2 };
};
