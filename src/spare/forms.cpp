#include "spare/forms.h"

#include <nlohmann/json.hpp>

#include "engine/Device.h"
#include "engine/Log.h"
#include "http/HttpTransfer.h"

using nlohmann::json;

// Sends a web form. The calling thread is blocked until the server answers, but for five seconds at
// most. The function can't return earlier: a transfer only makes progress while it is polled.
void Varne::WebPost::SendMessage(const std::string& strUrl, const std::string& strPostInfo) {
  constexpr uint32_t longestWait = 5000;  // milliseconds
  const HttpTransfer::Headers headers{{"Content-Type", "application/x-www-form-urlencoded"},
                                      {"Referer", strUrl}};  // as if this page had the form
  HttpTransfer transfer(strUrl, strPostInfo, headers);
  const uint32_t start = Device::Ticks();
  while (!transfer.IsDone() && transfer.Status() == 0) {
    if (Device::Ticks() - start >= longestWait)
      return Log::Warning("the server hasn't accepted the form");
    transfer.Wait(50);
  }
  if (transfer.Status() == 0) Log::Warning("{}", transfer.Error());
}

void NetAPI::Login(const std::string& name, const std::string& password,
                   const NetManager::Answered& /*callback*/) {
  const auto hear = [](const std::string& error, const json& result) {
    json addList, delList, updateList;
    PreHandleResponse(error, result, addList, delList, updateList);
  };
  NetManager& service = *NetManager::_instance;
  service.Post("", {{"name", name}, {"password", password}}, {&service, hear});
}

bool NetAPI::PreHandleResponse(const std::string& /*error*/, const json& /*result*/, json& addList,
                               json& delList, json& updateList) {
  addList = delList = updateList = nullptr;
  return false;
}
