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

namespace wire {
struct Schema;
}

namespace LoginServerMessage {
struct TocLogin;
struct TocReg;
}  // namespace LoginServerMessage

// The base of a model, of which there is one at a time.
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

// A request that hasn't been answered yet.
struct OpenRequest {
  uint16_t sub = 0;
  std::string content;  // as it was sent
  std::vector<std::pair<std::string_view, int64_t>> ids;
  Callback<> asker;
  bool showsWait = false, showsMask = false;
  int heartbeats = 0;  // answered since it was sent
};

// A request that was just made. Say at once who waits for its answer, and how:
//
//   model.CTosOpTask(id, type).Then({this, &Row::UpdateShow});
//   model.CTosUpdateFriendList().ShowWait();
//
// None of this happens for a request that found no connection. A request that equals an unanswered
// one isn't sent again, as after a second tap: whoever asked last hears the answer.
class Request {
 public:
  explicit Request(OpenRequest* request) : request(request) {}

  // Shows the waiting overlay, or the mask that blocks taps, until the answer has been handled or
  // can't come any more: after a refusal or a lost connection.
  Request&& ShowWait(bool closesItself = false) &&;
  Request&& ShowMask() &&;

  // The callback runs after the answer was handled, if the answer repeats the id that was asked
  // for. It doesn't run for an error code, but it does for an answer that says no: see isRefusing.
  void Then(Callback<> whoAsked) && {
    if (request) request->asker = std::move(whoAsked);
  }

 private:
  OpenRequest* request;
};

// The model is in the namespace of the messages, so that it can name them without a prefix.
namespace GameServerMessage {

using LoginServerMessage::TocLogin;
using LoginServerMessage::TocReg;

// Without the messages of later.inc, so that a new one there doesn't rebuild every screen.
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

// Sends requests to the game server, and handles its answers and pushes.
class LogicModel final : public BaseModel<LogicModel> {
 public:
  LogicModel();
  ~LogicModel() override;

#define ASK(name, arguments, Message, ...) Request name arguments;
#define TELL(name, arguments, Message, ...) void name arguments;
#include "net/requests.inc"

  // Requests that do more than send.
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
  // When too few are left today, these two tell the player so and send nothing.
  Request CTosKeZhan(CmdDuShiKeZhanType type);
  Request CTosSuanGua(int index, int count, int specialType);
  Request CTosResqInviteGuanXing(int type, const std::string& key, const std::string& sendKey,
                                 const std::string& name, const std::string& sendName,
                                 int rateGuanXIng);

  // Sends a message that the caller has filled: Model().Send(TosOpTask{.taskid = id}). Every type
  // of envelopes.inc and of later.inc can be sent; another doesn't link.
  template <class T>
  Request Send(const T& message);

  // Whether a request of this type is still unanswered: Awaits<GameServerMessage::TosOpTask>(). Ask
  // before you send something that must not be sent twice. A request that the server ignores counts
  // until the second heartbeat after it.
  template <class T>
  bool Awaits() const;

  // Gives a reply to its handler, then tells whoever asked.
  void DoMessage(const Received& reply);

  // Returns the handler of a reply by its sub id, or nullptr when no feature has defined one or
  // added one to Answers.
  using Handler = void (*)(LogicModel& model, const void* message);
  static Handler FindHandler(uint16_t sub);

  // Adds what a refusal with this error code does after its toast. There is one effect for each
  // code. Features add theirs when they register.
  static void OnErrCode(int code, std::function<void()> effect);

  // Forgets all open requests, which won't be answered any more.
  void ForgetRequests();

  // Tries again to enter the game, after so many seconds.
  void ReTryEnterGame(float time);

  // Shows what arrived before there was a screen for it.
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

  bool bDaunWangChongLian = false;  // a reconnect is under way: the player's state is kept
  bool bSureDialogue = false;       // the player has agreed to reconnect, so he isn't asked again
  bool isFightingDuorenFuben = false;
  int viewOtherInfo_UIType = 1;  // which screen asked for another player, 1 to 4
  std::shared_ptr<const TocLeaveReward> cache_LevelReward;

 private:
  Request Send(const Envelope& envelope, const wire::Schema& schema, const void* message);
  bool Awaits(uint16_t sub) const;
  void Close(std::list<OpenRequest>::iterator request);
  Callback<> TakeAsker(const Received& answer);

  // The handlers, such as void STocOpTask(const TocOpTask& reply). Each is defined in its feature,
  // and that is all it takes; a reply without a handler is dropped.
#ifndef HANDLER
#define HANDLER void
#endif
#define ONLY_OLDER
#define REPLY_AS(envelope, sub, logId, Message, handler) \
  HANDLER handler(const struct Message& reply);
#include "protocol/envelopes.inc"

  std::list<OpenRequest> out;  // in the order sent

  // Notes of requests for their answers.
  int returnType = 0;  // which screen asked for the ranking
  int deleteHaoYouID = 0;
  bool bZhudongUpdateFriendList = false;
  float ResqInviteGuanXingtimes = 0;
  int requirLoginTimes = 0;

  // Answers that came before there was a screen to show them.
  bool m_bIsInLoginGameStatus = false, isCacheNewDay = false;
  std::string cache_notice;
  std::vector<int> notice_menpaiActives;
  std::vector<TocTextInfos> liaotiansCache, chouqiansCache, menpaiChatsCache;
  std::vector<PaiMaiItemInfo> paiMaiInfos;
  std::vector<TocTileMapPlayerMove> cacheMoveMsgList;
};

}  // namespace GameServerMessage

using GameServerMessage::LogicModel;
