#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "config/NetManager.h"

namespace Varne {

// A form whose answer nobody reads.
struct WebPost {
  // Holds up its caller until the server has heard it, but not for long.
  static void SendMessage(const std::string& strUrl, const std::string& strPostInfo);
};

}  // namespace Varne

// An older front of the account service. It has no address, and tells nobody what it hears.
struct NetAPI {
  static void Login(const std::string& name, const std::string& password,
                    const NetManager::Answered& callback);
  // What an answer adds, takes away and changes: nothing yet.
  static bool PreHandleResponse(const std::string& error, const nlohmann::json& result,
                                nlohmann::json& addList, nlohmann::json& delList,
                                nlohmann::json& updateList);
  static void ChanggeDiamond() {}
};
