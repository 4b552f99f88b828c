#pragma once

#include <string>
#include <string_view>

// An account, reported by the app store's SDK or typed by the player.
struct SDKUser {
  std::string userName, password;
  int gender = 0;
  std::string uid, token, extras, midUid, midToken, midExtras;
  int sdkType = 0;  // one of the constants AppConst::SDK_TYPE_…

  // The JSON format of the account service, which is also used to save accounts.
  std::string ToJson() const;
  static SDKUser FromJson(std::string_view text);  // throws if the text isn't valid JSON
};

// What app stores want to know about a player.
struct SDKRole {
  std::string serverId, serverName, roleId, roleLevel, roleName, partyName, vipLevel, balance,
      createTime;
};

// Receives the results of the functions in ChannelSDK.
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
  // ret is 0 for success, 1 for not supported, 2 for cancelled and 3 for failed.
  virtual void OnCustomCallback(int /*ret*/, const std::string& /*key*/,
                                const std::string& /*value*/) {}
};

// The SDK of an app store, for logins, sharing and ads. The desktop has none.
namespace ChannelSDK {

// "brennic" means that the client doesn't come from an app store.
inline std::string channelName = "brennic", midChannelName = "brennic", issuerName = "brennic";
inline SDKListener* listener = nullptr;

// loginViewFlag has a bit for each type of login: AppConst::LOGIN_VIEW_FLAG_…
inline bool isLoginEnabled = false;
inline int loginViewFlag = 0;
inline bool isSimulator = false;

// These functions don't wait for the SDK, which reports the result to `listener` later.
void Init();
void Login(int sdkType);
void Logout();
void Exit();
void Share(const std::string& what);
void ShowWxQrCode(const std::string& appId, const std::string& nonce, const std::string& timestamp,
                  const std::string& signature);

// Tells the app store that the player enters the game (submitType 4) or leaves it (5).
void SubmitRole(const SDKRole& role, int submitType);

void ConfirmPermissions();  // the player has accepted the terms
bool JoinGroup(const std::string& key, const std::string& group);

// Call a function of the SDK by its name. On the desktop the results are always false and 0.
bool CallBool(std::string_view function, std::string_view argument);
int CallInt(std::string_view function, std::string_view argument);

}  // namespace ChannelSDK
