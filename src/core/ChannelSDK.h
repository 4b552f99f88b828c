#pragma once

#include <string>
#include <string_view>

// An account as the store's SDK knows it, or as the player typed it.
struct SDKUser {
  std::string userName, password;
  int gender = 0;
  std::string uid, token, extras, midUid, midToken, midExtras;
  int sdkType = 0;  // AppConst::SDK_TYPE_...

  // One JSON object, as the account service and the account file have it.
  std::string ToJson() const;
  static SDKUser FromJson(std::string_view text);  // throws when it is none
};

// The player's role, as stores want to know it.
struct SDKRole {
  std::string serverId, serverName, roleId, roleLevel, roleName, partyName, vipLevel, balance,
      createTime;
};

// Receives the answers of the SDK.
class SDKListener {
 public:
  virtual ~SDKListener() = default;

  virtual void OnSDKInitSuccess() {}
  virtual void OnSDKInitFailed(const std::string& /*error*/) {}
  virtual void OnSDKLoginSuccess(const SDKUser&) {}
  virtual void OnSDKLoginFailed(const std::string& /*error*/) {}
  virtual void OnSDKLoginUnrealized() {}
  virtual void OnSDKLogoutSuccess() {}
  virtual void OnSDKLogoutFailed(const std::string& /*error*/) {}
  virtual void OnSDKExitSuccess() {}
  virtual void OnSDKExitFailed(const std::string& /*error*/) {}
  virtual void OnSDKExitCancel() {}
  virtual void OnSDKExitUnrealized() {}
  virtual void OnSDKShareSuccess() {}
  virtual void OnSDKShareFailed(const std::string& /*error*/) {}
  virtual void OnSDKShareCancel() {}
  virtual void OnSDKShareUnrealized() {}
  // ret: 0 success, 1 not supported, 2 cancelled, 3 failed.
  virtual void OnCustomCallback(int /*ret*/, const std::string& /*key*/,
                                const std::string& /*value*/) {}
};

// The SDK of the store that the client came from: who sold it, logins with other accounts, sharing,
// rewarded ads. On the desktop no device stands behind it: it is ready at once, and everything
// else is not supported.
namespace ChannelSDK {

// The maker's own channel is "brennic".
inline std::string channelName = "brennic", midChannelName = "brennic", issuerName = "brennic";
inline SDKListener* listener = nullptr;

// Whether the SDK has a login of its own, and which ways it offers: AppConst::LOGIN_VIEW_FLAG_...
inline bool isLoginEnabled = false;
inline int loginViewFlag = 0;
inline bool isSimulator = false;

// The answers come to the listener.
void Init();
void Login(int sdkType);
void Logout();
void Exit();
void Share(const std::string& what);
void ShowWxQrCode(const std::string& appId, const std::string& nonce, const std::string& timestamp,
                  const std::string& signature);

// 4: the role entered the game, 5: it leaves.
void SubmitRole(const SDKRole& role, int submitType);

void ConfirmPermissions();  // the player granted what the device asks for
bool JoinGroup(const std::string& key, const std::string& group);

// Call a function that only some devices have, by its name.
bool CallBool(std::string_view function, std::string_view argument);
int CallInt(std::string_view function, std::string_view argument);

}  // namespace ChannelSDK
