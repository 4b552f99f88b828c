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

struct PlayerSocial {
  Shared<MenPaiInfo> menpaiInfo;      // the player's sect; never null, but empty without a sect
  std::vector<int> activeMenpaiList;  // sects that the player can join

  Records<int, MailData> mailData;
  int mailTipsNum = 0;  // 1 while a mail is unread

  // Friends and blocked players, by the player's id. Friend requests, by the request's own id.
  Records<int, GameServerMessage::FriendInfo> friendInfoDic;
  Records<int, GameServerMessage::RequestMakeFriendInfo> requestMakeFriendInfoDic;
  Records<int, GameServerMessage::HeiMingDanInfo> heiMingDanInfoDic;  // blocked players

  // Master and apprentice
  Shared<GameServerMessage::TocUpdateShiTuInfo> tocUpdateShiTuInfo;
  int shituBossNum = 0;  // bosses that are still alive

  // The couple
  Shared<GameServerMessage::LoverData> loverData;
  Records<int, GameServerMessage::KangLiInfo> kangLiInfo;
  Records<int, GameServerMessage::ItemInfo> itemInfoMap;
  Shared<GameServerMessage::ChildrenInfo> children;

  // Chat messages of the player's team that weren't shown yet.
  std::list<GameServerMessage::TocTextInfos> TocTextInfos;
};
