#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/breakthrough.h"
#include "rules/goods.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/realm/tribulation.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  RootLevel = Paired::linggenLv,
  RootExp = Paired::linggenExp,
  KnowsRoot = Paired::xiandaoshu
};

// Returns false if the player hasn't enough for the step from this realm to the next one.
bool PayForStep(Visit& visit, const JingJieData& realm) {
  int64_t& cultivation = visit.player.props->JingjieCurrentXiuwei;
  CharMainData& hero = *visit.MainCharacter().mainData;
  // Immortals pay with essence, and only every ninth step also costs them cultivation.
  const int64_t price = TakesCultivation(realm.lv) ? realm.exp : 0;
  const int32_t essence = realm.reqXianYuan;
  if (cultivation < price || hero.xianyuan < essence) return false;
  cultivation -= price;  // BreakThrough sends the new value
  if (essence == 0) return true;
  hero.xianyuan -= essence;
  visit.Push(
      TocActorCharSingle{.charIndex = hero.id, .types = {CharacterPart::Main}, .mainData = hero});
  return true;
}

// Lets the player reach the next realm of cultivation. Returns 0 or an error code.
int32_t RaiseRealm(Visit& visit) {
  const auto& realms = visit.server.tables.jingJieData;
  int32_t& level = visit.player.props->JingjieLevel;
  if (!realms.Find(level + 1)) return RET_LEVELOP_JINGJIEMAXLIMIT;
  const JingJieData& present = realms[level];  // says what the step to the next realm takes
  if (IsUnderThunder(visit.player, present.dujieID)) return RET_FAIL;  // he must survive it first
  if (!HasDone(visit.player, present.taskIDs)) return RET_LEVELOP_TASKUNFINISH;
  if (!PayForStep(visit, present)) return RET_LEVELOP_XIUWEILIMIT;
  const bool mustFaceThunder = AwaitThunder(visit, present.dujieID);
  if (!mustFaceThunder) ++level;  // otherwise he reaches it after he has survived
  Claim(visit, present.taskIDs);  // from now on the page shows the next realm's tasks
  return 0;
}

void BreakThrough(Visit& visit, const TosOPLevelUP&, TocOPLevelUP& reply) {
  reply.errCode = RaiseRealm(visit);
  if (reply.errCode) return;
  visit.PushProps({VQPROPTYPE_JINGJIELV, VQPROPTYPE_XIUWEI});
  visit.PushStats(visit.MainCharacter());
}

// Returns the player's spirit root (linggen). Refuses if he isn't ready to improve it.
const LingGenData& RootToImprove(const Visit& visit) {
  const auto& roots = visit.server.tables.lingGenData;
  const LingGenData& root = roots[visit.ValueOf(RootLevel)];
  if (!visit.ValueOf(KnowsRoot) || !roots.Find(root.lv + 1)) throw Refusal{};
  if (visit.player.props->JingjieLevel < root.reqJingjieLv)
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (visit.player.chars.at(0).mainData->lv < root.reqLv) throw Refusal{RET_LEVEL_NOT_ENOUGH};
  return root;
}

// The player buys experience for his spirit root (linggen), which it needs for its next level.
void FeedRoot(Visit& visit, const TosLingGenOp&, TocLingGenOp&) {
  const LingGenData& root = RootToImprove(visit);
  const int32_t exp = visit.ValueOf(RootExp);
  if (exp >= root.exp) throw Refusal{};
  CharTotalData& hero = visit.MainCharacter();
  if (visit.player.props->JingjieCurrentXiuwei < root.timesXiuwei)
    throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  if (hero.mainData->exp < root.timesExp) throw Refusal{RET_QISHU_NOTENOUGHMAINCHAREXP};
  TakeAll(visit, ToItems(Counted(root.idArray, root.numArray)));
  hero.mainData->exp -= root.timesExp;
  visit.LevelUpAndPush(hero);  // every change of his experience is sent in this way
  visit.Pay(VQPROPTYPE_XIUWEI, root.timesXiuwei);
  visit.SetValue(RootExp, std::min(exp + root.upexp, root.exp));
}

// Raises the player's spirit root (linggen) by a level when it has enough experience.
void RaiseRoot(Visit& visit, const TosLingGenOp&, TocLingGenOp&) {
  const LingGenData& root = RootToImprove(visit);
  if (visit.ValueOf(RootExp) < root.exp) throw Refusal{};
  visit.Take(Goods::skyPill, root.butiandan);
  visit.SetValue(RootExp, 0);  // nothing is lost, because FeedRoot adds no more than root.exp
  visit.SetValue(RootLevel, root.lv + 1);
  visit.PushStats(visit.MainCharacter());
}

void StartRealm(Player& player, Progress progress) {
  const bool isBeginner = progress == Progress::Beginner, isMiddle = progress == Progress::Middle;
  player.SetValue(RootLevel, isBeginner ? 1 : isMiddle ? 2 : 5);
  player.SetValue(RootExp, 0);
  player.SetValue(KnowsRoot, !isBeginner);
  if (isMiddle) player.props->JingjieCurrentXiuwei = 50'000;
}

}  // namespace

void AnswerRealm(GameServer& server) {
  server.AtStart(StartRealm);
  server.On(&TosOPLevelUP::type, VQPROPTYPE_JINGJIELV, BreakThrough);
  server.On(&TosLingGenOp::opType, RootOp::Raise, FeedRoot);
  server.On(&TosLingGenOp::opType, RootOp::BreakThrough, RaiseRoot);
}
