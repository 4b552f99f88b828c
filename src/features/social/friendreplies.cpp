// Handles the server's messages about friends, blocked players and private chats.

#include "config/item.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/social/social.h"
#include "features/social/talks.h"
#include "player/InventoryItem.h"
#include "player/LocalCacheData.h"
#include "protocol/envelopes.h"
#include "protocol/friends.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/role.h"
#include "protocol/welfare.h"
#include "ui/MyLauncher.h"
#include "ui/screen.h"

namespace GameServerMessage {

void LogicModel::STocMakeFriendRequest(const TocMakeFriendRequest& reply) {
  if (reply.bSuccess) MessageManger::Show("请求发送成功！");
}

// The server sends this to the player who asked (reqID) and to the one who answered. Each gets the
// other's name as reqName. If the request was refused, the player who asked sees no toast.
void LogicModel::STocMakeFriendAnswer(const TocMakeFriendAnswer& reply) {
  if (!reply.bSuccess) return;
  const std::string name = PlayerName(reply.reqName);
  const bool hasAsked = reply.reqID == Player().actorID;
  if (reply.bAgree)
    MessageManger::Show(hasAsked ? name + "添加你为好友！" : "你添加了" + name + "为好友！");
  else if (!hasAsked)
    MessageManger::Show("你拒绝了" + name + "的请求！");
}

void LogicModel::STocJieChuFriend(const TocJieChuFriend& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("删除好友成功！");
  Notifier::Notify(SocialChange::Friends);
}

void LogicModel::STocUpdateFriendList(const TocUpdateFriendList& reply) {
  PlayerInfoForSocket::_instance->UpdateFriendList(reply);
  Notifier::Notify(SocialChange::Friends);
}

void LogicModel::STocHelpFriend(const TocHelpFriend& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("帮助修炼成功！");
  Notifier::Notify(SocialChange::Friends);
}

void LogicModel::STocUpdateHeiMingDanList(const TocUpdateHeiMingDanList& reply) {
  PlayerInfoForSocket::_instance->UpdateHeiMingDanList(reply);
  Notifier::Notify(SocialChange::Blocked);
  LocalCacheData::CheckChatTipsOpen();
}

// The player has blocked or unblocked somebody, or, as a censor, muted him.
void LogicModel::STocLaHei(const TocLaHei& reply) {
  if (!reply.bSuccess) return;
  Notifier::Notify(SocialChange::Blocked);
  // A censor mutes a player in his profile, which closes then.
  Panel* profile = MyUiManger::GetUI("ChakanInfoPanel");
  if (reply.managerFlag != SilenceOp::Mute || !profile) return;
  profile->Hide();
  MessageManger::Show("操作成功");
}

// Adds private messages, also the player's own, to their chats.
void LogicModel::STocPrivateTalks(const TocPrivateTalks& reply) {
  for (const struct PrivateTalks& line : reply.talks) Talks::Receive(line);
  // The reply to a request closes it. The reply to TosTextInfos is usually TocTextInfos, but for a
  // private message the server sends only TocPrivateTalks. So this function closes the request.
  const auto sent = std::ranges::find(out, envelopeOf<TosTextInfos>.sub, &OpenRequest::sub);
  if (sent != out.end()) Close(sent);
}

// Opens the details window of an item that was linked in a chat.
void LogicModel::STocViewOtherEquipInfo(const TocViewOtherEquipInfo& reply) {
  const Inventory* kind = reply.info ? Tables().inventory.Find(reply.info->configID) : nullptr;
  // If the player has tapped another link since, only the reply for that link opens a window.
  if (!kind || HasPlayerLeft() || Awaits<TosViewOtherEquipInfo>()) return;
  const std::map<InventoryType, const char*> sheets{
      {InventoryType::Equip, "ChakanEquipInfoPanel"},
      {InventoryType::MagicWeapon, "ChakanFabaoInfoPanel"},
      {InventoryType::MagicWeaponPart, "ChakanFabaoPartInfoPanel"}};
  const auto sheet = sheets.find(kind->InventoryType);
  if (sheet == sheets.end()) return;
  MyLauncher::BaseCreatorShow(sheet->second, InventoryItem::From(*reply.info),
                              ToolManager::GetUTF8Str(reply.playerName));
}

}  // namespace GameServerMessage
