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

// The one living model of its class.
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

// A request whose answer is still out.
struct OpenRequest {
  uint16_t sub = 0;
  std::string content;  // as it was sent
  std::vector<std::pair<std::string_view, int64_t>> ids;
  Callback<> asker;
  bool showsWait = false, showsMask = false;
  int heartbeats = 0;  // answered since
};

// A request that was just made. Say at once who waits for its answer, and how:
//
//   model.CTosOpTask(id, type).Then({this, &Row::UpdateShow});
//   model.CTosUpdateFriendList().ShowWait();
//
// Nothing of it happens to a request that found no connection. One that equals an unanswered one
// isn't sent again, as after a second tap: whoever asked last hears the answer.
class Request {
 public:
  explicit Request(OpenRequest* request) : request(request) {}

  // Shows the waiting overlay, or the mask that blocks taps, until the answer has been handled or
  // can't come any more: after a refusal or a lost connection.
  Request&& ShowWait(bool closesItself = false) &&;
  Request&& ShowMask() &&;

  // The call comes after the answer was handled, and only from an answer that repeats the id asked
  // for. An error code calls nobody, but an answer that says no itself does: isRefusing tells.
  void Then(Callback<> whoAsked) && {
    if (request) request->asker = std::move(whoAsked);
  }

 private:
  OpenRequest* request;
};

// The model stands among the messages, so its functions name them as they are.
namespace GameServerMessage {

using LoginServerMessage::TocLogin;
using LoginServerMessage::TocReg;

// Without the later messages: a new one there must not rebuild every screen.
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

// Talks to the game server: asks for things, and handles what it answers and pushes.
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
  // These two say how often it can still be done today instead, when that doesn't suffice.
  Request CTosKeZhan(CmdDuShiKeZhanType type);
  Request CTosSuanGua(int index, int count, int specialType);
  Request CTosResqInviteGuanXing(int type, const std::string& key, const std::string& sendKey,
                                 const std::string& name, const std::string& sendName,
                                 int rateGuanXIng);

  // For a message that the caller fills himself: Model().Send(TosOpTask{.taskid = id}). Every type
  // of envelopes.inc and of later.inc can be sent; another doesn't link.
  template <class T>
  Request Send(const T& message);

  // Whether a request of this type is still unanswered: Awaits<GameServerMessage::TosOpTask>().
  // Ask before you send what must not be sent twice. One that the server ignores counts until the
  // second heartbeat after it.
  template <class T>
  bool Awaits() const;

  // Gives a reply to its handler, then tells whoever asked.
  void DoMessage(const Received& reply);

  // By the sub id of the reply; nullptr when no feature has defined one, nor bound it by Answers.
  using Handler = void (*)(LogicModel& model, const void* message);
  static Handler FindHandler(uint16_t sub);

  // What else a refusal with this code does, after its toast: one thing for each code. Features add
  // theirs when they register.
  static void OnErrCode(int code, std::function<void()> effect);

  // Nothing that is out will be answered any more.
  void ForgetRequests();

  // Presses the login's button again, after so many seconds.
  void ReTryEnterGame(float time);

  // Shows what arrived before there was a screen for it.
  void CacheLevelRewardShow();
  void CacheShowNotice();
  void ClearSTocIsNewDayChacheData();
  void ClearSTocActiveMenPaiXianYuanChacheData();
  void ClearSTocChouqianHuancun();
  void ClearCacheMoveMsgList();

  // The texts with "|" between them.
  static std::string GetTestStr(const std::vector<std::string>& param);

  bool GetLoginGameStatus() const {
    return m_bIsInLoginGameStatus;
  }
  void SetLoginGameStatus(bool bStatus) {
    m_bIsInLoginGameStatus = bStatus;
  }

  bool bDaunWangChongLian = false;  // a reconnect is under way: the player's state is kept
  bool bSureDialogue = false;       // the player agreed to it: it isn't offered again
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

  // What a reply needs and its request knew.
  int returnType = 0;  // which screen asked for the ranking
  int deleteHaoYouID = 0;
  bool bZhudongUpdateFriendList = false;
  float ResqInviteGuanXingtimes = 0;
  int requirLoginTimes = 0;

  // What waits for its screen.
  bool m_bIsInLoginGameStatus = false, isCacheNewDay = false;
  std::string cache_notice;
  std::vector<int> notice_menpaiActives;
  std::vector<TocTextInfos> liaotiansCache, chouqiansCache, menpaiChatsCache;
  std::vector<PaiMaiItemInfo> paiMaiInfos;
  std::vector<TocTileMapPlayerMove> cacheMoveMsgList;
};

}  // namespace GameServerMessage

using GameServerMessage::LogicModel;
