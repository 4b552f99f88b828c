#pragma once

#include <string>

// A game server in the list of the account service.
struct ServerConfigData {
  int id = 0;
  std::string serverName;
  int applicationType = 0;  // the server area: 1, 2 or 3
  std::string ip;
  int port = 0;
  int index = 0;   // its number within the area
  int isShow = 0;  // 1 if it is open to players
  int state = 1;   // how busy it is
  std::string device;
};
