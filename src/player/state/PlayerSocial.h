#pragma once

#include <list>
#include <string>
#include <vector>

#include "player/state/Dictionary.h"

struct MailData;
struct MenPaiInfo;

namespace GameServerMessage {
struct ChildrenInfo;
struct FriendInfo;
struct HeiMingDanInfo;
struct ItemInfo;
struct KangLiInfo;
struct LoverData;
struct RequestMakeFriendInfo;
struct TocTextInfos;
struct TocUpdateShiTuInfo;
}  // namespace GameServerMessage

// The player among others.
struct PlayerSocial {
  Shared<MenPaiInfo> menpaiInfo;      // the sect; there is always one, perhaps empty
  std::vector<int> activeMenpaiList;  // the sects that are open to the player

  Records<int, MailData> mailData;
  int mailTipsNum = 0;  // 1 while a mail is unread

  // Friends and blocked players by actor id, requests by their own id.
  Records<int, GameServerMessage::FriendInfo> friendInfoDic;
  Records<int, GameServerMessage::RequestMakeFriendInfo> requestMakeFriendInfoDic;
  Records<int, GameServerMessage::HeiMingDanInfo> heiMingDanInfoDic;  // the blocked ones

  // Master and apprentice
  Shared<GameServerMessage::TocUpdateShiTuInfo> tocUpdateShiTuInfo;
  int shituBossNum = 0;  // bosses that still live

  // The couple
  Shared<GameServerMessage::LoverData> loverData;
  Records<int, GameServerMessage::KangLiInfo> kangLiInfo;
  Records<int, GameServerMessage::ItemInfo> itemInfoMap;
  Shared<GameServerMessage::ChildrenInfo> children;

  std::list<GameServerMessage::TocTextInfos> TocTextInfos;  // what the team said, not shown yet
};
