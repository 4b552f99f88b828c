#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/ChannelSDK.h"
#include "player/records/privatetalk.h"
#include "player/state/Dictionary.h"

namespace GameServerMessage {
struct PackageItemInfo;
}

namespace Varne {

enum LoginType {
  LOGIN_TYPE_ACCOUNT,
  LOGIN_TYPE_DEVICE,
  LOGIN_TYPE_WeChat,
  LOGIN_TYPE_QQ,
  LOGIN_TYPE_YSDK_YOUKE
};

}  // namespace Varne

// What the device keeps between two runs: one file with the last login and the settings, and for
// each account on each server its private chats, its refining results, the log of its cave and what
// it buys at the spirit nursery.
class LocalCacheData {
 public:
  // --- The account file. Passwords and tokens are enciphered in it. ---
  static inline Varne::LoginType curLoginType = Varne::LOGIN_TYPE_ACCOUNT;
  static inline int loginagreeXieyi = 0, agreeXieyi = 0;
  static inline std::string cacheacc, cachepwd;
  static inline bool zhuanpanShifouChongzhi = false;
  static inline int finalZhuanpanNum = 0;
  static inline bool isBgmOpen = true, isEffectOpen = false, isSoundOpen = false;
  static inline bool isInvite = true;
  static inline bool isQuanPing = false, isQuanPing02 = true, hideTuiTuReward = false;
  static inline std::string deviceToken, openid, refresh_token;
  static inline bool isGoServer = true;
  static inline std::vector<std::string> heimingdan;
  static inline std::optional<SDKUser> sdkuser;
  static inline std::string nickName;
  static inline int gender = 0;
  static inline bool Is_OpenTianShu = false, Is_CloseMengXinBtn = false;
  // Rows of the file that belong to others. They are kept, and written with the rest.
  static inline Dictionary<std::string, std::string> AccountInfo;

  static inline bool canLocalLogin = false;    // the file was read
  static inline bool quickFightEffect = true;  // not kept

  static bool SaveAccountInfo();
  static bool ReadAccountInfo(const std::string& txtName = "accountInfo");
  static void SetAccountInfo(const std::string& acc, const std::string& pwd);
  static void SetSex(std::string_view input, int type);

  // How secrets are written: under a key that only this user of the device can read. What was
  // written with another key reads as empty, and what was never enciphered as it is.
  static std::string Protect(const std::string& secret);
  static std::string Reveal(const std::string& text);

  // --- Of the account that is logged in ---
  static inline Dictionary<int, std::vector<PrivateTalk>> privateTalks;  // by the other's actor id
  static inline std::vector<Shared<PrivateTalkPhotoInfo>> privateTalkPhotoList;
  static inline Dictionary<int, std::vector<WuXingLianDanLocalInfo>> dic_WuXingLianDanLocalInfo;
  static inline std::vector<std::string> dongfuStrList;
  static inline Dictionary<int, Dictionary<int, bool>> lingpuShop;  // offers ticked, by kind

  // Each turns to the account and server of this login: it saves what is held for the one before,
  // and takes what the new one's file holds, which may be nothing. False when that is damaged; then
  // it is set aside. Saving goes to the file that was read, whoever is logged in by now, and does
  // nothing before one was.
  static bool ReadChatCache();
  static bool ReadDanYao();
  static bool ReadDongFu();
  static bool ReadLingPuShop();
  static bool SaveChatCache();
  static bool SaveDanYao();
  static bool SaveDongFu();
  static bool SaveLingPuShop();
  static void LocalAddDanYao(const std::vector<GameServerMessage::PackageItemInfo>& items, int id);

  static void SetPrivateTalkPhotoListChosen();
  static bool HasUnreadTalk();
  static void CheckChatTipsOpen();  // the title bar shows whether there is one

  // --- The stories of the sects ---
  static inline std::string menpaiLogText, menpaiTitleText;
  static void PanduanMenpaiLogExist(const std::string& menpaiLog);
};
