#pragma once

#include <memory>
#include <string>

#include "engine/Component.h"
#include "http/HttpTransfer.h"

// Tries out the government's service that checks whether a name and an identity number belong to
// the same person. The game itself never uses this class.
class testHttp final : public Component {
 public:
  static inline std::string url, FANGCHENMI_SECRETKEY, FANGCHENMI_APPID, FANGCHENMI_BIZID, bodyKey;
  static inline std::string account, name, idNum;

  HttpTransfer::Headers headers;
  std::string Error;

 private:
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;
  static std::string GetSignPost(const std::string& timestamps, const std::string& body);

  std::unique_ptr<HttpTransfer> transfer;
};
