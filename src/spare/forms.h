#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "config/NetManager.h"

namespace Varne {

// Sends the fields of a web form to a server and ignores the reply.
struct WebPost {
  // Blocks until the server has replied, for five seconds at most.
  static void SendMessage(const std::string& strUrl, const std::string& strPostInfo);
};

}  // namespace Varne

// An older interface of the account service. It has no address yet.
struct NetAPI {
  static void Login(const std::string& name, const std::string& password,
                    const NetManager::Answered& callback);
  // Not implemented yet. It should read from a reply what is added, removed and changed.
  static bool PreHandleResponse(const std::string& error, const nlohmann::json& result,
                                nlohmann::json& addList, nlohmann::json& delList,
                                nlohmann::json& updateList);
  static void ChanggeDiamond() {}
};
