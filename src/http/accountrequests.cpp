// The requests to the account service about logins, accounts, phone numbers and real names.
#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "core/ChannelSDK.h"
#include "core/ToolManager.h"
#include "core/scenes.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "http/AccountReply.h"
#include "net/GlobleIPConfig.h"
#include "player/PlayerInfoForSocket.h"
#include "player/terms.h"

using Varne::GlobleIPConfig;

namespace {

PostForm operator+(PostForm form, const PostForm& more) {
  form.insert(form.end(), more.begin(), more.end());
  return form;
}

PostForm Client() {
  return {{"version", NetManager::version}, {"versionKey", "20171124"}};
}

PostForm Store() {
  return {{"channelName", ChannelSDK::channelName}, {"issuerName", ChannelSDK::issuerName}};
}

PostForm StoreWithMidChannel() {
  return {{"channelName", ChannelSDK::channelName},
          {"midChannelName", ChannelSDK::midChannelName},
          {"issuerName", ChannelSDK::issuerName}};
}

const PostForm device{{"device", "android"}};

PostForm Session(int userID, const std::string& mtKey, const std::string& sKey) {
  return {{"userID", userID}, {"mtKey", mtKey}, {"sKey", sKey}};
}

// Returns the player's real name and identity number, encrypted for the authority that checks them.
PostForm Identity(int userNumber, const std::string& name, const std::string& code) {
  const std::string ai = ToolManager::GetGameAi(userNumber);
  const nlohmann::ordered_json identity{{"ai", ai}, {"name", name}, {"idNum", code}};
  const std::string& key = CsvManager::_instance->FangChenMiSecretKey;
  return {{"checkBodyData", ToolManager::EncryptString(identity.dump(), key)}, {"gameAI", ai}};
}

std::string AccountUrl(std::string_view path) {
  return NetManager::_instance->url_verifyServer().append(ChannelSDK::channelName).append(path);
}

}  // namespace

// Logs in at the account service. isLocalLogin is 1 if this happens without a tap.
void NetManager::PostLoginInfo(const SDKUser& sdkuser, int isLocalLogin) {
  PlayerInfoForSocket::_instance->playerYear = 0;  // the age of this player isn't known yet
  constexpr int zelphuTest = 2;                    // the service expects this value
  const PostForm form = Client() + StoreWithMidChannel() +
                        PostForm{{"sdkuser", sdkuser.ToJson()},
                                 {"isLocalLogin", isLocalLogin},
                                 {"zelphuTest", zelphuTest}} +
                        device;
  Ask(AccountUrl("Account/login"), form,
      [=, this](const AccountReply& reply) { OnLoginInfo(reply, sdkuser, isLocalLogin); });
}

void NetManager::PostRegisterInfo(const std::string& userName, const std::string& password,
                                  int ctype) {
  const PostForm form = PostForm{{"name", userName}, {"password", password}} + Client() + Store() +
                        PostForm{{"ctype", ctype}} + device;
  Ask(AccountUrl("Account/create"), form,
      [=, this](const AccountReply& reply) { OnRegisterInfo(reply, userName, password); });
}

void NetManager::PostNewZhuCe(const std::string& phone, const std::string& psaaword) {
  const PostForm form =
      PostForm{{"name", phone}, {"password", psaaword}} + Client() + Store() + device;
  Ask(AccountUrl("Account/create"), form,
      [=, this](const AccountReply& reply) { OnNewZhuCe(reply, phone, psaaword); });
}

void NetManager::PostChangePhonePassword(const std::string& userName, const std::string& password) {
  const PostForm form =
      PostForm{{"name", userName}, {"password", password}} + Client() + Store() + device;
  Ask(AccountUrl("Account/changePhonePassword"), form,
      [this](const AccountReply& reply) { OnChangePhonePassword(reply); });
}

void NetManager::PostForgetPass(const std::string& phone, const std::string& userName,
                                const std::string& identity, const std::string& psaaword,
                                const std::string& account) {
  const PostForm form =
      PostForm{{"userName", account}, {"phoneNo", phone}, {"password", psaaword}} + Client() +
      PostForm{{"name", userName}, {"code", identity}} + Store() +
      Identity(ToolManager::RandomRange(1000000, 999999999), userName, identity) + device;
  Ask(AccountUrl("Account/changePhonePassword"), form,
      [=, this](const AccountReply& reply) { OnForgetPass(reply, account, psaaword); });
}

void NetManager::PostIphoneBind(const std::string& phone, const std::string& userName,
                                const std::string& identity) {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const PostForm form =
      PostForm{{"phoneNo", phone}} + Client() + PostForm{{"name", userName}, {"code", identity}} +
      Store() + Session(player.platMainID, player.mtKey, player.sKey) +
      Identity(ToolManager::RandomRange(1000000, 999999999), userName, identity) + device;
  Ask(AccountUrl("Account/bindPhone"), form,
      [=, this](const AccountReply& reply) { OnIphoneBind(reply, phone); });
}

void NetManager::PostCsmsGet(int userID, const std::string& mtKey, const std::string& sKey,
                             const std::string& mobile, AccoutHandleType type, Callback<> errCall) {
  const PostForm form = PostForm{{"mobile", mobile}} + Session(userID, mtKey, sKey) + Client() +
                        Store() + PostForm{{"ctype", static_cast<int>(type)}} + device;
  Ask(url_verifyServer() + "sms/get", form,
      [=, this](const AccountReply& reply) { OnCsmsGet(reply, mobile, type, errCall); });
}

// Lets the service check the code that the player has got by SMS.
void NetManager::PostCsmsVerify(int userID, const std::string& mtKey, const std::string& sKey,
                                const std::string& mobile, const std::string& code,
                                AccoutHandleType type) {
  const PostForm form = PostForm{{"code", code}, {"mobile", mobile}} +
                        Session(userID, mtKey, sKey) + Client() + Store() + device;
  Ask(url_verifyServer() + "sms/verify", form,
      [=, this](const AccountReply& reply) { OnCsmsVerify(reply, mobile, type); });
}

// Lets the service check the player's real name and `code`, the number of his identity card, since
// minors may only play at certain hours. Identity() adds both again, encrypted for the authority
// that checks them. reshimingFalg is 1 if the player only confirms what the service has saved.
void NetManager::PostFangChenMiCheck(int userID, const std::string& mtKey, const std::string& sKey,
                                     const std::string& code, const std::string& name,
                                     int reshimingFalg) {
  const PostForm form = PostForm{{"code", code}, {"name", name}} + Session(userID, mtKey, sKey) +
                        Client() + Store() + PostForm{{"reShiming", reshimingFalg}} +
                        Identity(userID, name, code) + device;
  Ask(url_verifyServer() + "account/fangChenMiCheck", form,
      [=, this](const AccountReply& reply) { OnShiMing(reply, code); });
}

// The account service answers this request, but no page sends it yet.
void NetManager::PostFangChenMiQuery(int userID, const std::string& mtKey, const std::string& sKey,
                                     const std::string& code, const std::string& name) {
  const PostForm form = PostForm{{"code", code}, {"name", name}} + Session(userID, mtKey, sKey) +
                        Client() + Store() + device;
  Ask(url_verifyServer() + "account/fangChenMiQuery", form,
      [=, this](const AccountReply& reply) { OnShiMing(reply, code); });
}

// The account service answers this request, but no page sends it yet.
void NetManager::PostVerifyShiming(int userID, const std::string& mtKey, const std::string& sKey,
                                   const std::string& code, const std::string& name) {
  const PostForm form = PostForm{{"code", code}, {"name", name}} + Session(userID, mtKey, sKey) +
                        Client() + Store() + device;
  Ask(url_verifyServer() + "account/verifyShiming", form,
      [=, this](const AccountReply& reply) { OnShiMing(reply, code); });
}

void NetManager::PostReShiMing() {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  std::string code = _cardNo;
  if (code.ends_with('x')) code.back() = 'X';
  PostFangChenMiCheck(player.platMainID, player.mtKey, player.sKey, code, _realName, 1);
}

// Asks the account service to let the player into his server, at the login and at a reconnect.
void NetManager::PostLSLoginUpdate() {
  const PostForm form =
      Client() + PostForm{{"PlatMainID", PlayerInfoForSocket::_instance->platMainID},
                          {"ServerID", GlobleIPConfig::currentServerData.id}};
  Log::Info("server {}", GlobleIPConfig::currentServerData.id);
  Ask(
      AccountUrl("Account/loginForLsUpdate"), form,
      [this](const AccountReply& reply) { OnLSLoginUpdate(reply); }, &NetManager::OnLSLoginLost);
}

// Tells the account service that the player is still playing.
void NetManager::PostLSHeartBeat() {
  if (Stage::Get().scenes.Active() == loginScene) return;  // nobody has entered the game
  const PostForm form = Client() + PostForm{{"userID", PlayerInfoForSocket::_instance->userID}};
  const auto hear = [](const std::string& error, const nlohmann::json&) {
    Log::Info("PostLSHeartBeat-->{}", error.empty() ? "success" : "error:" + error);
  };
  Post(AccountUrl("Account/heartBeat"), form, {this, hear});
}

void NetManager::PostGetErWeiMaTicket() {
  Ask(AccountUrl("Account/getErWeiMaTicket"), Client() + StoreWithMidChannel() + device,
      [this](const AccountReply& reply) { OnErWeiMaTicket(reply); });
}

// Checks whether the account service can verify logins at a platform. It is for developers, who set
// platToken and platReceipt before they call it.
void NetManager::PostPlatLoginVerify(const std::string& code) {
  constexpr int testUser = 1001, byToken = 1;
  const PostForm form{{"uid", testUser}, {"token", platToken}, {"loginType", byToken},
                      {"code", code},    {"version", version}, {"receipt", platReceipt}};
  const auto hear = [](const std::string& error, const nlohmann::json&) {
    Log::Info("platLogin/verify: {}", error.empty() ? "arrived" : error);
  };
  Post(url_verifyServer() + "platLogin/verify", form, {this, hear});
}
