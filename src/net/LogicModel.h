#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <optional>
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
  std::string content;  // the bytes of the message
  std::vector<std::pair<std::string_view, int64_t>> ids;
  Callback<> asker, whenSlow;
  bool showsWait = false, showsMask = false;
  int heartbeats = 0;     // how many heartbeats the server has replied to since
  float waited = 0;       // seconds since the request was sent
  bool isTapped = false;  // whether the player sent the request by a tap
  // The page that was open after the player's tap, or "" for the adventure. Set in the next frame.
  std::optional<std::string> page;
};

// A request that was just sent. Use it at once to say what happens next:
//
//   model.CTosOpTask(id, type).Then({this, &Row::UpdateShow});
//   model.CTosUpdateFriendList().ShowWait();
//
// An equal request that still waits for its reply isn't sent again.
class Request {
 public:
  explicit Request(OpenRequest* request) : request(request) {}

  // Show the waiting overlay, or the mask that blocks all taps, until the reply.
  Request&& ShowWait(bool closesItself = false) &&;
  Request&& ShowMask() &&;

  // Sets a callback that runs if there is no reply within 0.3 seconds. Use it to empty a list that
  // still shows the content of the previous tab.
  Request&& WhenSlow(Callback<> work) &&;

  // Sets the callback for the reply. It doesn't run after an error code.
  void Then(Callback<> whoAsked) && {
    if (request) request->asker = std::move(whoAsked);
  }

 private:
  OpenRequest* request;
};

// LogicModel is in the namespace of the messages, because it uses their names everywhere.
namespace GameServerMessage {

using LoginServerMessage::TocLogin;
using LoginServerMessage::TocReg;

// Leaves out later.inc, or each new message there would compile every screen again.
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

// Sends requests to the game server, and handles its replies and pushes.
class LogicModel final : public BaseModel<LogicModel> {
 public:
  LogicModel();
  ~LogicModel() override;

#define ASK(name, arguments, Message, ...) Request name arguments;
#define TELL(name, arguments, Message, ...) void name arguments;
#include "net/requests.inc"

  // These requests do more than send their arguments: some check for forbidden words first.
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
  // These send nothing, but show a toast, if the player has reached the day's limit.
  Request CTosKeZhan(CmdDuShiKeZhanType type);
  Request CTosSuanGua(int index, int count, int specialType);
  Request CTosResqInviteGuanXing(int type, const std::string& key, const std::string& sendKey,
                                 const std::string& name, const std::string& sendName,
                                 int rateGuanXIng);

  // Sends a message that the caller has filled: Model().Send(TosOpTask{.taskid = id}).
  template <class T>
  Request Send(const T& message);

  // Check this before sending a request that must not be repeated while it waits.
  template <class T>
  bool Awaits() const;

  // Calls the handler of a message, and then the callback of the request, if any.
  void DoMessage(const Received& reply);

  // Returns the handler for the message type with the number `sub`, or nullptr.
  using Handler = void (*)(LogicModel& model, const void* message);
  static Handler FindHandler(uint16_t sub);

  // Sets what happens, besides the toast, when the server replies with this error code.
  static void OnErrCode(int code, std::function<void()> effect);

  // Returns whether the player has gone to another page since he sent the request. Then the reply's
  // handler should open no dialog, unless it shows what he has won.
  bool HasPlayerLeft() const {
    return hasPlayerLeft;
  }

  // Forgets all requests that are waiting for a reply, because none will come.
  void ForgetRequests();

  // Tries to enter the game again after `time` seconds.
  void ReTryEnterGame(float time);

  // Show messages that came while the player was still entering the game.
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
  int viewOtherInfo_UIType = 1;  // the screen that requested another player's details, from 1 to 4
  std::shared_ptr<const TocLeaveReward> cache_LevelReward;

 private:
  Request Send(const Envelope& envelope, const wire::Schema& schema, const void* message);
  bool Awaits(uint16_t sub) const;
  void Close(std::list<OpenRequest>::iterator request);
  Callback<> TakeAsker(const Received& answer);
  void OnFrame(float seconds) override;

  // A feature only has to define its handlers, such as void STocOpTask(const TocOpTask& reply).
#ifndef HANDLER
#define HANDLER void
#endif
#define ONLY_OLDER
#define REPLY_AS(envelope, sub, logId, Message, handler) \
  HANDLER handler(const struct Message& reply);
#include "protocol/envelopes.inc"

  std::list<OpenRequest> out;  // requests without a reply, in the order in which they were sent
  bool hasPlayerLeft = false;

  // Details of the last requests. They are kept here, because the replies don't repeat them.
  int returnType = 0;  // the screen that requested the ranking
  int deleteHaoYouID = 0;
  bool bZhudongUpdateFriendList = false;
  float ResqInviteGuanXingtimes = 0;
  int requirLoginTimes = 0;

  // Messages that arrived before there was a screen to show them.
  bool m_bIsInLoginGameStatus = false, isCacheNewDay = false;
  std::string cache_notice;
  std::vector<int> notice_menpaiActives;
  std::vector<TocTextInfos> liaotiansCache, chouqiansCache, menpaiChatsCache;
  std::vector<PaiMaiItemInfo> paiMaiInfos;
  std::vector<TocTileMapPlayerMove> cacheMoveMsgList;
};

}  // namespace GameServerMessage

using GameServerMessage::LogicModel;
