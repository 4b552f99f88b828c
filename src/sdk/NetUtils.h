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

// What the client tells the server of the game's publisher about its build, the phone and the user.
struct NATIVE_CONFIG {
  static inline std::string uid = "0", sid = "s001";
  static inline std::string qd = "appstore";  // the app store of this build
  static inline std::string ver = "2.9", code = "7", clientVer = "2.9.7";
  static inline std::string model, brand, sysVersion;
  static inline bool isLogin = false;
  static inline std::string userData;
  static inline int loginDay = 0, serverTime = 0, loginTime = 0;
};

// The reply of the publisher's backend to a request.
struct NetData {
  int status = 0;  // 0: success, 1: no valid reply, 2: an HTTP status other than 200
  std::optional<std::string> text;  // decrypted
  std::string data;                 // as received
};

// Encrypts texts for the publisher's backend with XXTEA, and encodes them in Base64.
class XXTEA {
 public:
  explicit XXTEA(std::string key) : Key(std::move(key)) {}

  std::string Encrypt(std::string_view s) const;
  std::optional<std::string> Decrypt(std::string_view s) const;  // nothing for damaged data

 private:
  std::string Key;
};

// Sends requests to the publisher's backend. Their fields are encrypted and signed.
class NetUtils final : public SingletonMono<NetUtils> {
 public:
  NetUtils();
  ~NetUtils() override;

  using Fields = std::vector<std::pair<std::string, std::string>>;
  using Answered = std::function<void(const NetData&)>;

  // The backend's address and keys, which are set when the client is built.
  static std::string server, keyXXTEA, keyMD5;

  void sendHTTPRequest(const std::string& pid, Fields dic, Answered callBack);
  void GiveUp();  // drops all open requests without calling back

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
