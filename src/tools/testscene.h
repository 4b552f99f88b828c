#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/Component.h"

class HttpTransfer;

// Asks the national service whether a person's name and identity number belong together.
class testHttp final : public Component {
 public:
  testHttp();
  ~testHttp() override;

  static inline std::string url, FANGCHENMI_SECRETKEY, FANGCHENMI_APPID, FANGCHENMI_BIZID, bodyKey;
  static inline std::string account, name, idNum;

  std::vector<std::pair<std::string, std::string>> headers;
  std::string Error;

 private:
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;
  static std::string GetSignPost(const std::string& timestamps, const std::string& body);

  std::unique_ptr<HttpTransfer> transfer;
};
