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

// What the device and the publisher's backend say of the player. It outlives a logout.
struct NATIVE_CONFIG {
  static inline std::string uid = "0", sid = "s001";
  static inline std::string qd = "appstore";  // the store
  static inline std::string ver = "2.9", code = "7", clientVer = "2.9.7";
  static inline std::string model, brand, sysVersion;
  static inline bool isLogin = false;
  static inline std::string userData;
  static inline int loginDay = 0, serverTime = 0, loginTime = 0;
};

// What came back of a call.
struct NetData {
  int status = 0;  // 0 success, 1 no answer or a fault, 2 an answer without a text
  std::optional<std::string> text;
  std::string data;  // as it arrived
};

// The cipher of that traffic: XXTEA over a text and its length, as Base64.
class XXTEA {
 public:
  explicit XXTEA(std::string key) : Key(std::move(key)) {}

  std::string Encrypt(std::string_view s) const;
  std::optional<std::string> Decrypt(std::string_view s) const;  // nothing when it is damaged

 private:
  std::string Key;
};

// The way to the publisher's backend: signed, enciphered forms.
class NetUtils final : public SingletonMono<NetUtils> {
 public:
  NetUtils();
  ~NetUtils() override;

  using Fields = std::vector<std::pair<std::string, std::string>>;
  using Answered = std::function<void(const NetData&)>;

  // Set for each build.
  static std::string server, keyXXTEA, keyMD5;

  void sendHTTPRequest(const std::string& pid, Fields dic, Answered callBack);
  void GiveUp();  // nobody hears of what is still out

  // The three fields of the form that carries these.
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
