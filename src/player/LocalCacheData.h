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

// What the device keeps between two runs: a file with the last login and the settings, and files
// for each account on each server with its private chats, its refining results, the log of its cave
// and what it buys at the spirit nursery.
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
  // Rows of the file that this class doesn't know. They are written back with the rest.
  static inline Dictionary<std::string, std::string> AccountInfo;

  static inline bool canLocalLogin = false;    // the file was read
  static inline bool quickFightEffect = true;  // not written to the file

  static bool SaveAccountInfo();
  static bool ReadAccountInfo(const std::string& txtName = "accountInfo");
  static void SetAccountInfo(const std::string& acc, const std::string& pwd);
  static void SetSex(std::string_view input, int type);

  // Enciphers a secret with a key that only this user of the device can read, and deciphers it. A
  // text that was enciphered with another key reads as empty. One that was never enciphered is
  // returned as it is.
  static std::string Protect(const std::string& secret);
  static std::string Reveal(const std::string& text);

  // --- Of the account that is logged in ---
  static inline Dictionary<int, std::vector<PrivateTalk>> privateTalks;  // by the other's actor id
  static inline std::vector<Shared<PrivateTalkPhotoInfo>> privateTalkPhotoList;
  static inline Dictionary<int, std::vector<WuXingLianDanLocalInfo>> dic_WuXingLianDanLocalInfo;
  static inline std::vector<std::string> dongfuStrList;
  static inline Dictionary<int, Dictionary<int, bool>> lingpuShop;  // ticked offers, by kind

  // Reading first saves the lists of the account and server that were read last, then loads those
  // of the present login. A missing file means empty lists. A damaged one is set aside, and the
  // result is false.
  //
  // Saving writes to the file that was read last, whoever is logged in by now, and does nothing
  // before the first reading.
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
  static void CheckChatTipsOpen();  // updates the mark of unread chats in the title bar

  // --- The stories of the sects ---
  static inline std::string menpaiLogText, menpaiTitleText;
  static void PanduanMenpaiLogExist(const std::string& menpaiLog);
};
