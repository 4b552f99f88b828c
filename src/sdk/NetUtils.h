#pragma once

#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/SingletonMono.h"

class HttpTransfer;

namespace Zelph {

// What the device and the publisher's backend have told about the player and this build. It stays
// after a logout.
struct NATIVE_CONFIG {
  static inline std::string uid = "0", sid = "s001";
  static inline std::string qd = "appstore";  // the store that the build is for
  static inline std::string ver = "2.9", code = "7", clientVer = "2.9.7";
  static inline std::string model, brand, sysVersion;
  static inline bool isLogin = false;
  static inline std::string userData;
  static inline int loginDay = 0, serverTime = 0, loginTime = 0;
};

// The answer to a request.
struct NetData {
  int status = 0;  // 0: success; 1: no answer, or a broken one; 2: another HTTP status than 200
  std::optional<std::string> text;  // deciphered
  std::string data;                 // as it was received
};

// Enciphers texts for the backend: XXTEA over the text and its length, then Base64.
class XXTEA {
 public:
  explicit XXTEA(std::string key) : Key(std::move(key)) {}

  std::string Encrypt(std::string_view s) const;
  std::optional<std::string> Decrypt(std::string_view s) const;  // nothing for damaged data

 private:
  std::string Key;
};

// Sends requests to the publisher's backend, as forms that are enciphered and signed.
class NetUtils final : public SingletonMono<NetUtils> {
 public:
  NetUtils();
  ~NetUtils() override;

  using Fields = std::vector<std::pair<std::string, std::string>>;
  using Answered = std::function<void(const NetData&)>;

  // Set for each build.
  static std::string server, keyXXTEA, keyMD5;

  void sendHTTPRequest(const std::string& pid, Fields dic, Answered callBack);
  void GiveUp();  // drops all requests that have no answer yet, without calling back

  // Returns the three fields of the form that contains the given ones.
  static Fields encData(Fields dic);
  static std::optional<std::string> decData(std::string_view data);

 private:
  struct Call {
    std::string pid;
    std::unique_ptr<HttpTransfer> transfer;
    Answered callBack;
    float waited = 0;
  };

  void OnFrame(float seconds) override;
  void Take(const Call& call);

  std::list<Call> calls, answered;
};

}  // namespace Zelph
