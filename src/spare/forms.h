#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "config/NetManager.h"

namespace Varne {

// Posts a form without reading the answer.
struct WebPost {
  // Blocks until the server has taken the form, for five seconds at most.
  static void SendMessage(const std::string& strUrl, const std::string& strPostInfo);
};

}  // namespace Varne

// An older interface of the account service. It has no address yet, and ignores the answers.
struct NetAPI {
  static void Login(const std::string& name, const std::string& password,
                    const NetManager::Answered& callback);
  // Shall read from an answer what it adds, removes and changes. It finds nothing yet.
  static bool PreHandleResponse(const std::string& error, const nlohmann::json& result,
                                nlohmann::json& addList, nlohmann::json& delList,
                                nlohmann::json& updateList);
  static void ChanggeDiamond() {}
};
