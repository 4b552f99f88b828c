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

// Data that is saved on the device, such as the last login, settings and private chats.
class LocalCacheData {
 public:
  // --- The account file. Passwords and tokens are encrypted in it. ---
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
  // Entries of the account file for which this class has no field. They are written back unchanged.
  static inline Dictionary<std::string, std::string> AccountInfo;

  static inline bool canLocalLogin = false;    // the account file was read
  static inline bool quickFightEffect = true;  // not saved

  static bool SaveAccountInfo();
  static bool ReadAccountInfo(const std::string& txtName = "accountInfo");
  static void SetAccountInfo(const std::string& acc, const std::string& pwd);
  static void SetSex(std::string_view input, int type);

  // Protect encrypts a secret, such as a password. Reveal decrypts it, or returns "" if it can't.
  static std::string Protect(const std::string& secret);
  static std::string Reveal(const std::string& text);

  // --- Data of the account that is logged in ---
  static inline Dictionary<int, std::vector<PrivateTalk>> privateTalks;  // by the other's actor id
  static inline std::vector<Shared<PrivateTalkPhotoInfo>> privateTalkPhotoList;
  static inline Dictionary<int, std::vector<WuXingLianDanLocalInfo>> dic_WuXingLianDanLocalInfo;
  static inline std::vector<std::string> dongfuStrList;
  static inline Dictionary<int, Dictionary<int, bool>> lingpuShop;  // selected, by currency and id

  // Load what was saved for the present account and server. Return false if a file is damaged.
  static bool ReadChatCache();
  static bool ReadDanYao();
  static bool ReadDongFu();
  static bool ReadLingPuShop();
  // Save to the files that were read last, even if another account has logged in since then.
  static bool SaveChatCache();
  static bool SaveDanYao();
  static bool SaveDongFu();
  static bool SaveLingPuShop();
  // Calls one of these functions in two seconds, in case the game crashes before the player quits.
  static void SaveSoon(bool (*save)());
  static void LocalAddDanYao(const std::vector<GameServerMessage::PackageItemInfo>& items, int id);

  static void SetPrivateTalkPhotoListChosen();
  static bool HasUnreadTalk();
  static void CheckChatTipsOpen();  // updates the red dot for unread chats

  // --- The stories of the sects ---
  static inline std::string menpaiLogText, menpaiTitleText;
  static void PanduanMenpaiLogExist(const std::string& menpaiLog);
};
