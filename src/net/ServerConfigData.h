#pragma once

#include <string>

// One game server, as the account service lists it.
struct ServerConfigData {
  int id = 0;
  std::string serverName;
  int applicationType = 0;  // the zone: 1, 2 or 3
  std::string ip;
  int port = 0;
  int index = 0;   // its number within the zone
  int isShow = 0;  // 1 when it is open to players
  int state = 1;   // how busy it is
  std::string device;
};
