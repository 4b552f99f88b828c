#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "config/table.h"
#include "engine/Callback.h"
#include "engine/Component.h"

class AccountReply;
class NetRequest;
struct RandomName;
struct SDKUser;

// The group of servers that this build connects to.
enum class SeverPlatForm { Iphone, Android, Test, Android02, Android03, Android04 };

// The purpose of a code that is sent by SMS.
enum class AccoutHandleType {
  ZhuChe = 1,     // registration by phone
  forgetPass,     // a forgotten password
  BinDing,        // binding a phone
  ChangedBind,    // checking the old phone before a new one is bound
  Certification,  // verifying the real name
  None,
};

enum class ProtoType {
  Login,
  Register,
  Datasync,
  MailGet,
  MailReward,
  NoticeGet,
  Delete,
  RedeemCodeRewardNew,
  RankGet,
  RankPost,
  CreateRole = 12,
  PkPost = 14,
  PkPull,
  YuanzhuPullOrCreate,
  YuanzhuPull,
  YuanzhuChangge,
  YuanzhuList,
};

// The fields of a request, in the order in which they are sent.
using PostForm = std::vector<std::pair<std::string, std::variant<int64_t, std::string>>>;

// Sends requests to the account service, which handles logins, accounts, notices and mails.
class NetManager final : public Component {
 public:
  static inline Ref<NetManager> _instance;

  // If a reply has arrived, the error text is empty.
  using Answered = Callback<const std::string& /*error*/, const nlohmann::json& /*reply*/>;
  // Queues a request. It is sent when all earlier ones have been answered.
  void Post(const std::string& url, PostForm postForm, Answered callback);

  // Requests for logging in. isLocalLogin is 1 if the account was saved on this device.
  void PostLoginInfo(const SDKUser& sdkuser, int isLocalLogin);
  void PostLSLoginUpdate();  // reports the chosen server, then connects to it
  void PostLSHeartBeat();    // counts the play-time of minors
  void PostGetErWeiMaTicket();
  void PostPlatLoginVerify(const std::string& code);

  // Accounts and their phones.
  void PostRegisterInfo(const std::string& userName, const std::string& password, int ctype);
  void PostNewZhuCe(const std::string& phone, const std::string& psaaword);
  void PostChangePhonePassword(const std::string& userName, const std::string& password);
  void PostForgetPass(const std::string& phone, const std::string& userName,
                      const std::string& identity, const std::string& psaaword,
                      const std::string& account);
  void PostIphoneBind(const std::string& phone, const std::string& userName,
                      const std::string& identity);
  void PostCsmsGet(int userID, const std::string& mtKey, const std::string& sKey,
                   const std::string& mobile, AccoutHandleType type, Callback<> errCall);
  void PostCsmsVerify(int userID, const std::string& mtKey, const std::string& sKey,
                      const std::string& mobile, const std::string& code, AccoutHandleType type);

  // The real name.
  void PostFangChenMiCheck(int userID, const std::string& mtKey, const std::string& sKey,
                           const std::string& code, const std::string& name, int reshimingFalg);
  void PostFangChenMiQuery(int userID, const std::string& mtKey, const std::string& sKey,
                           const std::string& code, const std::string& name);
  void PostVerifyShiming(int userID, const std::string& mtKey, const std::string& sKey,
                         const std::string& code, const std::string& name);
  void PostReShiMing();

  void PostMailGet(bool isContinue);
  void PostMailReward(const struct MailData& data, bool isContinue);
  void PostCDKReward(const std::string& inputCdkey);
  void PostPaihangPower(int typeID, bool isGetFirst, int fubenID);
  void PostPaihangInfo();
  void PostCombatCharacterInfo(const std::string& combatInfo);
  void PullCombatCharacterInfo(const std::string& uid);
  void PostDelete();
  void PostNotice(int dayPass);

  std::string CheckStringMingan(const std::string& str) const;  // the first forbidden word, or ""
  std::string RandomName() const;

  // Addresses.
  void CheckUrl();
  std::string url_verifyServer() const;
  std::string GetMyServerUrl(ProtoType logic) const;
  std::string httpGoServerName() const;

  // Saves and loads the player's data of the offline version (src/spare/localdb).
  bool SaveAllDataToLoaclTxt(const std::string& filePath, const nlohmann::ordered_json& allData);
  std::shared_ptr<nlohmann::ordered_json> ReadAllDataLocal(const std::string& filePath) const;
  void ClearCache() { orderDic.clear(); }

  // Set for each build.
  static inline std::string version = "1.0.0";
  static inline SeverPlatForm severPlatForm = SeverPlatForm::Android;
  static inline std::string host = "http://127.0.0.1:4002/";  // of the account service
  static inline bool isTestVersion = false;                   // shows developers a debug view
  static inline std::string platToken, platReceipt;           // to test the platform's login
  std::string testHostName;
  std::string mContent = "当前网络无法连接，请稍后重试！";
  std::string qqUIN, qqKey, iosqqKey;  // the players' QQ group, which the service can change
  std::string buluoUrl, tiebaUrl, taptapUrl, androidUrl, iosUrl;

  // From the account service's reply to the last login, which _mtkey and _skey prove later on.
  // _bShiMing: the player has given his real name. _reShiMing: he must do so again.
  std::string _uid, _id, _mtkey, _skey, _realName, _cardNo;
  bool _bShiMing = false, _reShiMing = false, isLoginSuccess = false;
  int ctime = 0;

  // Filled by CsvManager.
  config::Table<struct RandomName> randomDic;
  std::vector<std::string> pingbiciList;
  int sexIndex = 0;  // the sex for random names

  // The fields from here to orderDic belong to the offline version of the game (src/spare/localdb),
  // except shifoukaiqiDuihuan: if it is 0, drop boxes leave out their 14th item.
  std::shared_ptr<nlohmann::ordered_json> allData;  // the data as it was saved last
  std::string android_path, dataSaveTime = "0", dataSaveTime02 = "0", deviceToken;
  std::string serverIndex = "1", agreeXieyi = "0", _password;
  bool isPostDataSuccess = true, isShebeiDenglu = true;
  int shifoukaiqiDuihuan = 0, leaveTime = 0;
  int totalExpRate = 0, totalCoinRate = 0, totalEquipRate = 0;  // per mille
  std::map<int, int> orderDic;

  NetManager();
  ~NetManager() override;

 private:
  void BeforeCreate() override;
  void OnFrame(float seconds) override;
  void OnFrameEnd() override;
  void OnFocus(bool hasFocus);
  void SaveCaches();

  // Sends a request. onFailure is called if the reply is missing or can't be read.
  using OnReply = std::function<void(const AccountReply&)>;
  void Ask(const std::string& url, PostForm form, OnReply onReply,
           void (NetManager::*onFailure)() = &NetManager::ShowNetworkError);
  void ShowNetworkError();
  PostForm WhoAsks() const;  // the fields that identify the player

  // The handlers of replies, which are defined next to the panels that send the requests.
  void OnLoginInfo(const AccountReply& reply, SDKUser sdkuser, int isLocalLogin);
  void OnLoginRefused(const AccountReply& reply);
  void OnLSLoginUpdate(const AccountReply& reply);
  void OnLSLoginRefused(const std::string& ret);
  void OnLSLoginLost();
  void OnErWeiMaTicket(const AccountReply& reply);
  void OnRegisterInfo(const AccountReply& reply, const std::string& userName,
                      const std::string& password);
  void OnNewZhuCe(const AccountReply& reply, const std::string& phone, const std::string& password);
  void OnChangePhonePassword(const AccountReply& reply);
  void OnForgetPass(const AccountReply& reply, const std::string& account,
                    const std::string& password);
  void OnIphoneBind(const AccountReply& reply, const std::string& phone);
  void OnCsmsGet(const AccountReply& reply, const std::string& mobile, AccoutHandleType type,
                 const Callback<>& errCall);
  void OnCsmsVerify(const AccountReply& reply, const std::string& mobile, AccoutHandleType type);
  void OnShiMing(const AccountReply& reply, const std::string& code);

  std::deque<std::unique_ptr<NetRequest>> mReqQueue;
  bool isAsking = false;  // the first request in the queue has been sent
  uint32_t savedAt = 0;
};
