#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "config/NetManager.h"

namespace Varne {

struct WebPost {
  static void SendMessage(const std::string& strUrl, const std::string& strPostInfo);
};

}  // namespace Varne

// An older way to use the account service. Its address is unknown by now, so all requests fail.
struct NetAPI {
  static void Login(const std::string& name, const std::string& password,
                    const NetManager::Answered& callback);
  // Should read from a reply what the client has to add, delete and update. This isn't implemented
  // yet, so the function returns false and leaves the three lists empty.
  static bool PreHandleResponse(const std::string& error, const nlohmann::json& result,
                                nlohmann::json& addList, nlohmann::json& delList,
                                nlohmann::json& updateList);
  static void ChanggeDiamond() {}
};
