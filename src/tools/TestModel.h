/*
 * Offers one method per request, which takes plain numbers and strings and fills the message's
 * struct from them. SendTos then uses nothing but the type of that struct: it passes the static
 * schema on to LogAndEnter, and the contents are dropped. What is really sent depends on the
 * static fields userID, mtKey and sKey, which have to be set before a call if it is to reach the
 * server. Replies take the opposite way, through DoMessage and the table `handlers`.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/LogicModel.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/loginservice.h"
#include "protocol/task.h"
#include "protocol/welfare.h"

namespace GameServerMessage {

// For testing requests to the game server. It only logs their names. But if it has the login's
// keys, it sends a TosEnterGame instead of each request.
class TestModel final : public BaseModel<TestModel> {
 public:
  // Fills `handlers`, so DoMessage knows the replies as soon as the object exists.
  TestModel();

  // Static, so they are shared by all objects and can be set before one exists. While userID is 0
  // or a key is empty, requests are only logged.
  static inline int userID = 0;
  static inline std::string mtKey, sKey;

  // Does nothing, not even write to the log.
  void CTosAddItemProtobuff(const std::string&, int, int) {}
  // The account and password go into the struct but no further, because SendTos reads only its
  // type.
  void CTosReg(const std::string& acc, const std::string& psw) {
    SendTos(LoginServerMessage::TosReg{.Acc = acc, .Psw = psw});
  }
  // The fields are named in the order in which the struct declares them, as C++ demands of such
  // initialisers. This holds for all the messages below.
  void CTosSet(int userid, int head, const std::string& name, int baogui, int chusheng) {
    SendTos(TosSetChar{
        .userID = userid, .Head = head, .Name = name, .BaoGui = baogui, .ChuSheng = chusheng});
  }
  void CTosLogin(const std::string& acc, const std::string& psw) {
    SendTos(LoginServerMessage::TosLogin{.Acc = acc, .Psw = psw});
  }
  // These arguments do not become the login's keys. The TosEnterGame that may follow is filled
  // from the static fields.
  void CTosEnterGame(int userid, const std::string& mt, const std::string& s) {
    SendTos(TosEnterGame{.UserID = userid, .mtKey = mt, .sKey = s});
  }
  void CTosFight(int mapID) { SendTos(TosFight{.MapID = mapID}); }
  void CTosLeaveReward() { SendTos(TosLeaveReward{}); }
  void CTosFightBoss() { SendTos(TosFightBoss{}); }
  void CTosEquipOP() { SendTos(TosEquipOp{}); }
  // Only 1 means putting the item on; 0, 2 or any other number gives false. The position is cast
  // to its enum without a check of its range.
  void CTosCharEquip(int charIndex, int64_t equipIndex, int isEquip, int pos) {
    SendTos(TosCharEquip{.charIndex = charIndex,
                         .equipIndex = equipIndex,
                         .isEquip = isEquip == 1,
                         .pos = CmdEquipPosType(pos)});
  }
  // Takes four numbers for the caller's sake but uses none of them: the message stays at its
  // defaults.
  void CTosGM(int /*configID*/, int /*count*/, int /*coin*/, int /*diamond*/) { SendTos(TosGM{}); }
  void CTosSkillSelect(int charIndex, int configID, int pos) {
    SendTos(TosSkillSelect{.charIndex = charIndex, .configID = configID, .pos = pos});
  }
  void CTosSkillSwapPos(int charIndex, int sConfigID, int dConfigID) {
    SendTos(TosSkillSwapPos{.charIndex = charIndex, .sPos = sConfigID, .dPos = dConfigID});
  }
  void CTosSkillLearn(int charIndex, int skillID) {
    SendTos(TosSkillLearn{.charIndex = charIndex, .skillID = skillID});
  }
  void CTosSkillForget(int charIndex, int configID) {
    SendTos(TosSkillForget{.charIndex = charIndex, .configID = configID});
  }
  void CTosSkillBookLearn(int charIndex, int64_t itemIndex) {
    SendTos(TosSkillBookLearn{.charIndex = charIndex, .itemIndex = itemIndex});
  }
  void CTosSkillReset(int charIndex) { SendTos(TosSkillReset{.charIndex = charIndex}); }
  // Turns the map into a list with one entry per item, ordered by index: {9: 1, 7: 2} becomes
  // index 7 with count 2, then index 9 with count 1. An index cannot occur twice, and an empty map
  // gives an empty list.
  void CTosSellEquip(const std::map<int64_t, int>& dicIndexs) {
    TosSellEquip ask;
    for (const auto& [index, count] : dicIndexs)
      ask.sellItems.push_back({.index = index, .count = count});
    SendTos(ask);
  }
  void CTosAddInventory(int num) { SendTos(TosAddInventory{.InventoryNum = num}); }
  void CTosEquipRongLian(const std::vector<int64_t>& indexs) {
    SendTos(TosEquipRongLian{.EquipIndexs = indexs});
  }
  void CTosFightReward() { SendTos(TosFightReward{}); }
  // The type is a plain number that is cast to the enum, so a value without a name in the enum
  // passes unnoticed.
  void CTosFightFuBen(int type, int fubenID, const std::vector<int>& listIndex) {
    SendTos(
        TosFightFuBen{.fubenType = CmdInstanceType(type), .fubenid = fubenID, .indexs = listIndex});
  }
  void CTosSaoDangFuBen(int type, int fubenID) {
    SendTos(TosFightSaoDangFuBen{.fubenType = CmdInstanceType(type), .fubenid = fubenID});
  }
  void CTosChallengeBoss(int bossID) { SendTos(TosChallengeBoss{.bossID = bossID}); }
  void CTosActorWorldBossData(const std::vector<int>& listBossID) {
    SendTos(TosActorWorldBossData{.bossIDs = listBossID});
  }
  // Title and content are fixed test texts, and the mail gets neither items nor a time of validity
  // here.
  void CTosGMAddMail(bool bIsAll, const std::vector<int>& listActorIDs) {
    SendTos(TosGMAddMail{.IsSendAllOnline = bIsAll,
                         .actorIDs = listActorIDs,
                         .info = MailInfo{.title = "测试标题", .content = "测试内容"}});
  }
  void CTosMailOp(int mainIndex, int opType) {
    SendTos(TosMailOp{.mailIndex = mainIndex, .opType = CmdMailOpType(opType)});
  }
  void CTosQuickFight() { SendTos(TosQuickFight{}); }
  void CTosOpTask(int taskID, int type) {
    SendTos(TosOpTask{.taskid = taskID, .opType = CmdTaskOpType(type)});
  }
  void CTosShopBuy(int id, int count) { SendTos(TosShopBuy{.id = id, .count = count}); }
  void CTosOpBox(int id) { SendTos(TosOpBox{.id = id}); }
  void CTosActorMultipleInstanceTeamData(int fubenID) {
    SendTos(TosActorMultipleInstanceTeamData{.fubenID = fubenID});
  }
  void CTosCreateMultipleInstanceTeam(int fubenID, const std::string& name,
                                      const std::string& psw) {
    SendTos(TosCreateMultipleInstanceTeam{.fubenID = fubenID, .name = name, .psw = psw});
  }
  // One method for several operations on a team, told apart by opType. All fields are filled
  // whatever the operation is.
  void CTosMultipleInstanceTeamOp(int teamID, int actorID, int opType, const std::string& name,
                                  const std::string& psw) {
    SendTos(TosMultipleInstanceTeamOp{.teamID = teamID,
                                      .actorID = actorID,
                                      .opType = CmdTeamOpType(opType),
                                      .name = name,
                                      .psw = psw});
  }
  void CTosSelfMultipleInstanceTeamInfo() { SendTos(TosSelfMultipleInstanceTeamInfo{}); }
  // The list of indexes is ignored; only the team's id goes into the message.
  void CTosFightDuoRenFuBen(int teamID, const std::vector<int>& /*listIndexs*/) {
    SendTos(TosFightDuoRenFuBen{.teamID = teamID});
  }

  // Runs the handler for the reply's number. The result says whether there was one, not whether
  // the request succeeded.
  bool DoMessage(const Received& reply) const;

 private:
  // Works for any type with a static member `schema`; others do not compile. The message has no
  // name here because its contents are not read, which also keeps passwords out of the log.
  template <class T>
  void SendTos(const T& /*message*/) {
    LogAndEnter(T::schema);
  }
  // Not a template, so its body can stay in the .cpp file and serve all message types.
  static void LogAndEnter(const wire::Schema& request);

  // The key is the number `sub` from the reply's envelope. The values are plain function pointers,
  // so a handler gets the reply but no access to this object.
  std::map<uint16_t, void (*)(const Received& reply)> handlers;
};

}  // namespace GameServerMessage

using GameServerMessage::TestModel;
