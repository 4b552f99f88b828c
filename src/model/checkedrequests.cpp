/*
 * Checks requests on the client before they go out, and tells the player why one is refused. Texts
 * pass a word filter, and games of chance a daily limit. A refused request returns
 * Request(nullptr), and nothing is sent. Some requests also store a value in LogicModel first,
 * which later code needs to handle the reply.
 */
#include "model/checkedrequests.h"

#include "config/NetManager.h"
#include "core/MessageManger.h"
#include "engine/Device.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "player/gameparam.h"
#include "protocol/arts.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "rules/inn.h"
#include "rules/parameters.h"

// Requests that do more than send a message. For example, names are checked for forbidden words.

static bool IsBlocked(const std::string& text, const char* refusal) {
  // The check returns an empty string if it finds nothing to object to.
  if (NetManager::_instance->CheckStringMingan(text).empty()) return false;
  MessageManger::Show(refusal);
  return true;
}

bool IsBlockedName(const std::string& name) {
  return IsBlocked(name, "名字中包含敏感字请重新输入");
}

bool IsBlockedLine(const std::string& line) {
  return IsBlocked(line, "包含敏感字请重新输入");
}

// --- Names and chat ---

Request LogicModel::CTosModifyUserInfo(CmdModifyUserInfoType type, const std::string& newName,
                                       int head, int otherType) {
  if (IsBlockedName(newName)) return Request(nullptr);
  return Send(
      TosModifyUserInfo{.type = type, .name = newName, .head = head, .otherType = otherType});
}

Request LogicModel::CTosTextInfos(CmdTextInfoType type, const std::string& content,
                                  int receiveActorID, int systemtype, bool bKuaFu,
                                  std::vector<int32_t> args) {
  if (IsBlockedName(content)) return Request(nullptr);
  // This overload only adds the word check. The longer one, called here with an empty last
  // argument, does the rest.
  return CTosTextInfos(type, content, receiveActorID, systemtype, bKuaFu, std::move(args), {});
}

// --- Other players ---

Request LogicModel::CTosUpdateFriendList() {
  bZhudongUpdateFriendList = true;
  return Send(TosUpdateFriendList{});
}

Request LogicModel::CTosGetRankInfo(CmdRankType type, int rankRootType, int newReturnType) {
  // STocGetRankInfo reads this when the reply arrives: 0 sends a ranking by power to the list, any
  // other value to the worship page. There is one value for all rankings, so the latest request
  // decides.
  returnType = newReturnType;
  return Send(TosGetRankInfo{.type = type, .rankRootType = rankRootType});
}

Request LogicModel::CTosResqInviteGuanXing(int type, const std::string& key,
                                           const std::string& sendKey, const std::string& name,
                                           const std::string& sendName, int rateGuanXIng) {
  constexpr int pause = 5, ticket = 439;
  const auto refuse = [](std::string_view why) {
    MessageManger::Show(why);
    return Request(nullptr);
  };
  const float now = float(Device::Ticks()) / 1000;
  // A stored time of 0 means that there was no earlier request to wait for. After one at 12.0, a
  // request at 16.9 is refused, and one at 17.0 goes through.
  if (ResqInviteGuanXingtimes > 0 && now - ResqInviteGuanXingtimes < pause)
    return refuse("发送频繁");
  // Rate 1 needs 10 tickets and rate 2 needs 100. Any other rate needs none, which skips the
  // inventory check below. Nothing is deducted here.
  const int needed = rateGuanXIng == 1 ? 10 : rateGuanXIng == 2 ? 100 : 0;
  if (needed && PlayerInfoForSocket::_instance->ComputeInventoryNum(ticket) < needed)
    return refuse("道具不足");
  // Set only after both checks, so a refusal doesn't start a new pause.
  ResqInviteGuanXingtimes = now;
  return Send(TosResqInviteGuanXing{.type = type,
                                    .key = key,
                                    .sendKey = sendKey,
                                    .name = name,
                                    .sendName = sendName,
                                    .rateGuanXIng = rateGuanXIng});
}

// --- Shops ---

Request LogicModel::CTosShopBuy(int id, int count, int64_t itemIndex) {
  return Send(TosShopBuy{.id = id, .count = count, .itemIndex = itemIndex}).ShowMask();
}

Request LogicModel::CTosGetShenMiShopData() {
  return Send(TosGetShenMiShopData{}).ShowWait();
}

Request LogicModel::CTosShenMiShopBuy(int shopItemID) {
  return Send(TosShenMiShopBuy{.shopItemid = shopItemID}).ShowWait();
}

// --- Games of chance ---

namespace {

// An empty text from TooManyToday means that the draws still fit. Otherwise the text itself is the
// toast.
bool FitsToday(std::string_view what, int limitID, int done, int more) {
  const std::string refusal = TooManyToday(what, limitID, done, more);
  if (!refusal.empty()) MessageManger::Show(refusal);
  return refusal.empty();
}

}  // namespace

Request LogicModel::CTosKeZhan(CmdDuShiKeZhanType type) {
  // Every type but the single one counts as a full row of helps, and the row is accepted or
  // refused as a whole.
  const int times = type == VQDuShiKeZhan_OneTimes ? 1 : helpsInARow;
  if (!FitsToday("助人为乐", Parameter::HelpsADay, PlayerInfoForSocket::_instance->todayKeZhanTimes,
                 times))
    return Request(nullptr);
  return Send(TosKeZhan{.type = type}).ShowMask();
}

// Draws lots for fortunes, skill books or ancient treasures. All draws share one daily limit.
Request LogicModel::CTosSuanGua(int index, int count, int specialType) {
  // The limit is checked against the whole count, not draw by draw.
  if (!FitsToday("算卦", Parameter::DrawsADay, PlayerInfoForSocket::_instance->todaySuanGuaTimes,
                 count))
    return Request(nullptr);
  return Send(TosSuanGua{.index = index, .count = count, .specialType = specialType});
}
