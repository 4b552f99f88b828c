#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Callback.h"
#include "engine/Component.h"
#include "protocol/enums.h"

struct Envelope;
struct Received;
class InventoryItem;
class Panel;

namespace wire {
struct Schema;
}

namespace LoginServerMessage {
struct TocLogin;
struct TocReg;
}  // namespace LoginServerMessage

// The base of a component that can exist only once. Creating a second object throws.
template <class T>
class BaseModel : public Component {
 public:
  static inline Ref<T> Instance;

 protected:
  explicit BaseModel(T* self) {
    if (Instance) throw std::logic_error("Can't have two instances of a view");
    Instance = self;
  }
};

// A request that the server hasn't replied to yet.
struct OpenRequest {
  uint16_t sub = 0;
  bool hasReply = true;  // false: the server only sends the changed hero, in TocUpdateCharInfo
  std::string content;   // the bytes of the message
  std::vector<std::pair<std::string_view, int64_t>> ids;
  Callback<> asker, whenSlow;
  bool showsWait = false, showsMask = false, showsSign = false;
  int heartbeats = 0;  // how many heartbeats the server has replied to since
  float waited = 0;    // seconds since the request was sent
  // The page where the player sent the request, and those that other replies have opened since. If
  // he is on another page when the reply arrives, HasPlayerLeft returns true.
  std::vector<std::string> pages;
  // The dialog whose button sent the request. If it only asks to confirm, also the one behind it.
  std::vector<Ref<Panel>> dialogs;
};

// A request that was just sent. It can't be used later, so say at once what happens next:
//
//   model.CTosOpTask(id, type).Then({this, &Row::UpdateShow});
//   model.CTosUpdateFriendList().ShowWait();
//
// If an equal request is still waiting for its reply, the new one isn't sent.
class Request {
 public:
  explicit Request(OpenRequest* request) : request(request) {}

  // Both functions block all taps until the reply arrives. ShowWait also tells the player that the
  // game is waiting. If closesItself is true, it blocks the taps for at most about six seconds.
  Request&& ShowWait(bool closesItself = false) &&;
  Request&& ShowMask() &&;

  // Shows a small sign if the reply takes long. After a tap, this happens without a call.
  Request&& ShowSign() &&;

  // For a tap whose reply the player doesn't wait for, such as a report of what he has read.
  Request&& InBackground() &&;

  // Runs `work` if there is no reply within 0.3 seconds, for example to empty the old tab's list.
  Request&& WhenSlow(Callback<> work) &&;

  // Sets the callback that runs after the reply. It never runs if the server sends an error code.
  void Then(Callback<> whoAsked) && {
    if (request) request->asker = std::move(whoAsked);
  }

 private:
  OpenRequest* request;
};

namespace GameServerMessage {

using LoginServerMessage::TocLogin;
using LoginServerMessage::TocReg;

// Leaves out later.inc, so that a new message there doesn't compile all users of this header again.
#define ONLY_OLDER
#define REQUEST(envelope, sub, logId, Message) struct Message;
#define LOGIN(...)
#include "protocol/envelopes.inc"

struct BoxInfo;
struct CharTotalData;
struct DaoLvSkillData;
struct DressInfo;
struct ItemInfo;
struct KeZhanInfoData;
struct PackageItemInfo;
struct PaiMaiItemInfo;
struct RoleInfo;
struct SellItemInfo;
struct ShopInfo;
struct TaskInfo;
struct TianJiCharData;
struct TocLeaveReward;
struct TocPackageAll;
struct TocTextInfos;
struct TocTileMapPlayerMove;

// Sends requests to the game server, and handles all messages from it.
class LogicModel final : public BaseModel<LogicModel> {
 public:
  LogicModel();
  ~LogicModel() override;

#define ASK(name, arguments, Message, ...) Request name arguments;
#define TELL(name, arguments, Message, ...) void name arguments;
#include "net/requests.inc"

  // Functions that only copy their arguments into a message are in requests.inc. These do more.
  Request CTosHeartBeat();
  Request CTosEnterGame(int userid, const std::string& mtKey, const std::string& sKey,
                        int serverID);
  Request CTosModifyUserInfo(CmdModifyUserInfoType type, const std::string& newName, int head,
                             int otherType);
  Request CTosGMAddMail(bool bIsAll, const std::string& title, const std::string& content,
                        std::vector<ItemInfo> itemInfoList, std::vector<int32_t> listActorIDs,
                        int time);
  Request CTosTextInfos(CmdTextInfoType type, const std::string& content, int receiveActorID,
                        int systemtype, bool bKuaFu, std::vector<int32_t> args);
  Request CTosUpdateFriendList();
  Request CTosGetRankInfo(CmdRankType type, int rankRootType, int returnType);
  Request CTosViewOtherInfo(int actorID, int UIType, int deleteHaoYouID);
  Request CTosEquipSellSet();
  Request CTosUsePackageItem(const InventoryItem& it, int count);
  Request CTosShopBuy(int id, int count, int64_t itemIndex);
  Request CTosGetShenMiShopData();
  Request CTosShenMiShopBuy(int shopItemID);
  // These first check whether the player may send the request. If not, a toast tells him why.
  Request CTosKeZhan(CmdDuShiKeZhanType type);
  Request CTosSuanGua(int index, int count, int specialType);
  Request CTosResqInviteGuanXing(int type, const std::string& key, const std::string& sendKey,
                                 const std::string& name, const std::string& sendName,
                                 int rateGuanXIng);

  // Sends a message that the caller has filled: Model().Send(TosOpTask{.taskid = id}).
  template <class T>
  Request Send(const T& message);

  // Returns whether a request of this type is still waiting for its reply.
  template <class T>
  bool Awaits() const;

  void DoMessage(const Received& reply);

  using Handler = void (*)(LogicModel& model, const void* message);
  static Handler FindHandler(uint16_t sub);

  // Sets what happens after this error code from the server, besides the toast for the player.
  static void OnErrCode(int code, std::function<void()> effect);

  // Returns whether the player has gone to another page since he sent the request. Then the reply
  // should open no dialog that could disturb him there, unless it shows what he has won.
  bool HasPlayerLeft() const {
    return hasPlayerLeft;
  }

  void ForgetRequests();

  void ReTryEnterGame(float time);  // after `time` seconds

  // Despite their names, these show messages that the client has held back, as during a fight.
  void CacheLevelRewardShow();
  void CacheShowNotice();
  void ClearSTocIsNewDayChacheData();
  void ClearSTocActiveMenPaiXianYuanChacheData();
  void ClearSTocChouqianHuancun();
  void ClearCacheMoveMsgList();

  // Joins the texts with "|".
  static std::string GetTestStr(const std::vector<std::string>& param);

  bool GetLoginGameStatus() const {
    return m_bIsInLoginGameStatus;
  }
  void SetLoginGameStatus(bool bStatus) {
    m_bIsInLoginGameStatus = bStatus;
  }

  bool bDaunWangChongLian = false;  // during a reconnect, in which the player's state is kept
  bool bSureDialogue = false;       // the player has agreed to reconnect, so he isn't asked again
  bool isFightingDuorenFuben = false;
  int viewOtherInfo_UIType = 1;  // the screen that requested another player's details
  std::shared_ptr<const TocLeaveReward> cache_LevelReward;

 private:
  Request Send(const Envelope& envelope, const wire::Schema& schema, const void* message);
  bool Awaits(uint16_t sub) const;
  void Close(std::list<OpenRequest>::iterator request);
  Callback<> TakeAsker(const Received& reply);
  void CloseRefused();
  void CloseOverdue();
  void OnFrame(float seconds) override;

  // Declares a handler for each message, such as void STocOpTask(const TocOpTask& reply). Some are
  // never defined. The linker accepts this because HANDLER is [[gnu::weak]] void in handlers.cpp.
#ifndef HANDLER
#define HANDLER void
#endif
#define ONLY_OLDER
#define REPLY_AS(envelope, sub, logId, Message, handler) \
  HANDLER handler(const struct Message& reply);
#include "protocol/envelopes.inc"

  std::list<OpenRequest> out;  // requests without a reply, in the order in which they were sent
  bool hasPlayerLeft = false;

  // What the client must remember about its own requests, because the replies don't contain it.
  int returnType = 0;  // the screen that requested the ranking
  int deleteHaoYouID = 0;
  bool bZhudongUpdateFriendList = false;
  float ResqInviteGuanXingtimes = 0;
  int requirLoginTimes = 0;  // how many attempts to log in have failed

  bool m_bIsInLoginGameStatus = false, isCacheNewDay = false;
  std::string cache_notice;
  std::vector<int> notice_menpaiActives;
  std::vector<TocTextInfos> liaotiansCache, chouqiansCache, menpaiChatsCache;
  std::vector<PaiMaiItemInfo> paiMaiInfos;
  std::vector<TocTileMapPlayerMove> cacheMoveMsgList;
};

}  // namespace GameServerMessage

using GameServerMessage::LogicModel;
