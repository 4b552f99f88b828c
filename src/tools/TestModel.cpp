#include "tools/TestModel.h"

#include "engine/Log.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/envelopes.h"
#include "protocol/fields.h"
#include "protocol/fight.h"
#include "protocol/loginservice.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "protocol/welfare.h"

using namespace GameServerMessage;
using LoginServerMessage::TosLogin, LoginServerMessage::TosReg;

namespace {

void LogReply(const Received& reply) {
  Log::Error("{}", reply.schema ? reply.schema->name : "?");
}
void Ignore(const Received&) {}
void STocErrCode(const Received& reply) {
  Log::Error("错误码:{}", static_cast<const TocErrCode*>(reply.message.get())->errtype);
}

template <class... Replies>
void Register(auto& handlers, void (*handler)(const Received&)) {
  ((handlers[envelopeOf<Replies>.sub] = handler), ...);
}

}  // namespace

// Chooses what happens when a reply arrives: most are only written into the log.
TestModel::TestModel() : BaseModel(this) {
  Register<TocSetChar, TocEnterGame>(handlers, Ignore);
  Register<TocErrCode>(handlers, STocErrCode);
  Register<TocFight, TocPackageAll, TocUpdatePackageSingle, TocUpdatePackageMul, TocUpdateProps,
           TocLeaveReward, TocActorCharData, TocUpdateCharInfo, TocSellEquip, TocAddInventory,
           TocEquipRongLian, TocFightReward, TocActorCombatProps, TocFightFuBen,
           TocFightSaoDangFuBen, TocChallengeBoss, TocActorSingleInstanceData,
           TocActorChallengeInstanceData, TocActorMailData, TocActorBossData, TocActorWorldBossData,
           TocGMAddMail, TocMailOp, TocQuickFight, TocSendNotice, TocUpdateTask, TocOpTask,
           TocUpdateShop, TocShopBuy, TocUpdateBox, TocOpBox, TocActorMultipleInstanceData,
           TocActorMultipleInstanceTeamData, TocCreateMultipleInstanceTeam,
           TocMultipleInstanceTeamOp, TocSelfMultipleInstanceTeamInfo,
           TocMultipleInstanceInviteInfo, TocFightDuoRenFuBen>(handlers, LogReply);
}

bool TestModel::DoMessage(const Received& reply) const {
  const auto handler = handlers.find(reply.sub);
  if (handler == handlers.end()) return false;
  handler->second(reply);
  return true;
}

template <class T>
void TestModel::SendTos(const T& /*message*/) {
  Log::Info("{}", T::schema.name);  // only the name, because some messages contain passwords
  if (userID && !mtKey.empty() && !sKey.empty())
    LogicModel::Instance->Send(TosEnterGame{.UserID = userID, .mtKey = mtKey, .sKey = sKey});
}

void TestModel::CTosReg(const std::string& acc, const std::string& psw) {
  SendTos(TosReg{.Acc = acc, .Psw = psw});
}
void TestModel::CTosSet(int userid, int head, const std::string& name, int baogui, int chusheng) {
  SendTos(TosSetChar{
      .userID = userid, .Head = head, .Name = name, .BaoGui = baogui, .ChuSheng = chusheng});
}
void TestModel::CTosLogin(const std::string& acc, const std::string& psw) {
  SendTos(TosLogin{.Acc = acc, .Psw = psw});
}
void TestModel::CTosEnterGame(int userid, const std::string& mt, const std::string& s) {
  SendTos(TosEnterGame{.UserID = userid, .mtKey = mt, .sKey = s});
}
void TestModel::CTosFight(int mapID) {
  SendTos(TosFight{.MapID = mapID});
}
void TestModel::CTosLeaveReward() {
  SendTos(TosLeaveReward{});
}
void TestModel::CTosFightBoss() {
  SendTos(TosFightBoss{});
}
void TestModel::CTosEquipOP() {
  SendTos(TosEquipOp{});
}
void TestModel::CTosCharEquip(int charIndex, int64_t equipIndex, int isEquip, int pos) {
  SendTos(TosCharEquip{.charIndex = charIndex,
                       .equipIndex = equipIndex,
                       .isEquip = isEquip == 1,
                       .pos = CmdEquipPosType(pos)});
}
void TestModel::CTosGM(int, int, int, int) {
  SendTos(TosGM{});
}
void TestModel::CTosSkillSelect(int charIndex, int configID, int pos) {
  SendTos(TosSkillSelect{.charIndex = charIndex, .configID = configID, .pos = pos});
}
void TestModel::CTosSkillSwapPos(int charIndex, int sConfigID, int dConfigID) {
  SendTos(TosSkillSwapPos{.charIndex = charIndex, .sPos = sConfigID, .dPos = dConfigID});
}
void TestModel::CTosSkillLearn(int charIndex, int skillID) {
  SendTos(TosSkillLearn{.charIndex = charIndex, .skillID = skillID});
}
void TestModel::CTosSkillForget(int charIndex, int configID) {
  SendTos(TosSkillForget{.charIndex = charIndex, .configID = configID});
}
void TestModel::CTosSkillBookLearn(int charIndex, int64_t itemIndex) {
  SendTos(TosSkillBookLearn{.charIndex = charIndex, .itemIndex = itemIndex});
}
void TestModel::CTosSkillReset(int charIndex) {
  SendTos(TosSkillReset{.charIndex = charIndex});
}
void TestModel::CTosSellEquip(const std::map<int64_t, int>& dicIndexs) {
  TosSellEquip ask;
  for (const auto& [index, count] : dicIndexs)
    ask.sellItems.push_back({.index = index, .count = count});
  SendTos(ask);
}
void TestModel::CTosAddInventory(int num) {
  SendTos(TosAddInventory{.InventoryNum = num});
}
void TestModel::CTosEquipRongLian(const std::vector<int64_t>& indexs) {
  SendTos(TosEquipRongLian{.EquipIndexs = indexs});
}
void TestModel::CTosFightReward() {
  SendTos(TosFightReward{});
}
void TestModel::CTosFightFuBen(int type, int fubenID, const std::vector<int>& listIndex) {
  SendTos(
      TosFightFuBen{.fubenType = CmdInstanceType(type), .fubenid = fubenID, .indexs = listIndex});
}
void TestModel::CTosSaoDangFuBen(int type, int fubenID) {
  SendTos(TosFightSaoDangFuBen{.fubenType = CmdInstanceType(type), .fubenid = fubenID});
}
void TestModel::CTosChallengeBoss(int bossID) {
  SendTos(TosChallengeBoss{.bossID = bossID});
}
void TestModel::CTosActorWorldBossData(const std::vector<int>& listBossID) {
  SendTos(TosActorWorldBossData{.bossIDs = listBossID});
}
void TestModel::CTosGMAddMail(bool bIsAll, const std::vector<int>& listActorIDs) {
  SendTos(TosGMAddMail{.IsSendAllOnline = bIsAll,
                       .actorIDs = listActorIDs,
                       .info = MailInfo{.title = "测试标题", .content = "测试内容"}});
}
void TestModel::CTosMailOp(int mainIndex, int opType) {
  SendTos(TosMailOp{.mailIndex = mainIndex, .opType = CmdMailOpType(opType)});
}
void TestModel::CTosQuickFight() {
  SendTos(TosQuickFight{});
}
void TestModel::CTosOpTask(int taskID, int type) {
  SendTos(TosOpTask{.taskid = taskID, .opType = CmdTaskOpType(type)});
}
void TestModel::CTosShopBuy(int id, int count) {
  SendTos(TosShopBuy{.id = id, .count = count});
}
void TestModel::CTosOpBox(int id) {
  SendTos(TosOpBox{.id = id});
}
void TestModel::CTosActorMultipleInstanceTeamData(int fubenID) {
  SendTos(TosActorMultipleInstanceTeamData{.fubenID = fubenID});
}
void TestModel::CTosCreateMultipleInstanceTeam(int fubenID, const std::string& name,
                                               const std::string& psw) {
  SendTos(TosCreateMultipleInstanceTeam{.fubenID = fubenID, .name = name, .psw = psw});
}
void TestModel::CTosMultipleInstanceTeamOp(int teamID, int actorID, int opType,
                                           const std::string& name, const std::string& psw) {
  SendTos(TosMultipleInstanceTeamOp{.teamID = teamID,
                                    .actorID = actorID,
                                    .opType = CmdTeamOpType(opType),
                                    .name = name,
                                    .psw = psw});
}
void TestModel::CTosSelfMultipleInstanceTeamInfo() {
  SendTos(TosSelfMultipleInstanceTeamInfo{});
}
void TestModel::CTosFightDuoRenFuBen(int teamID, const std::vector<int>&) {
  SendTos(TosFightDuoRenFuBen{.teamID = teamID});
}
