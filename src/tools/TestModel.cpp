/*
 * Connects each reply's number with a function and logs what arrives. The constructor fills the
 * table `handlers`, in which DoMessage later looks up the number of a reply. LogAndEnter serves
 * the other direction, for the CTosXxx methods in the header.
 */
#include "tools/TestModel.h"

#include "engine/Log.h"
#include "player/state/Find.h"
#include "protocol/envelopes.h"
#include "protocol/fields.h"

using namespace GameServerMessage;

namespace {

// Logged as an error so that test versions show it on the screen. A reply without a schema appears
// as "?".
void LogReply(const Received& reply) {
  Log::Error("{}", reply.schema ? reply.schema->name : "?");
}
void Ignore(const Received&) {}
// The cast is unchecked, so this function may be registered for TocErrCode only.
void STocErrCode(const Received& reply) {
  Log::Error("错误码:{}", static_cast<const TocErrCode*>(reply.message.get())->errtype);
}

// Enters the same handler for each type in the list. If a type is registered twice, the later call
// wins.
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

// Returns false for a reply that was not registered, and does nothing with it.
bool TestModel::DoMessage(const Received& reply) const {
  const auto handler = Find(handlers, reply.sub);
  if (handler) handler(reply);
  return handler != nullptr;
}

// Only the request's name is logged, because some requests contain passwords.
void TestModel::LogAndEnter(const wire::Schema& request) {
  Log::Info("{}", request.name);
  // All three values are needed; a userID of 0 counts as not set.
  if (userID && !mtKey.empty() && !sKey.empty())
    LogicModel::Instance->Send(TosEnterGame{.UserID = userID, .mtKey = mtKey, .sKey = sKey});
}
