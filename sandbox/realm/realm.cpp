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

// --- Breaking through ---

bool PayForRealm(Visit& visit, const JingJieData& realm) {
  int64_t& xiuwei = visit.player.props->JingjieCurrentXiuwei;
  CharMainData& hero = *visit.player.chars.at(0).mainData;
  const int64_t price = TakesCultivation(realm.lv) ? realm.exp : 0;
  if (xiuwei < price || hero.xianyuan < realm.reqXianYuan) return false;
  xiuwei -= price;
  if (!realm.reqXianYuan) return true;
  hero.xianyuan -= realm.reqXianYuan;
  visit.Push(
      TocActorCharSingle{.charIndex = hero.id, .types = {CharacterPart::Main}, .mainData = hero});
  return true;
}

// Lets the player reach the next realm of cultivation. Returns 0 or an error code.
int32_t RaiseRealm(Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  ActorProps& props = *visit.player.props;
  const JingJieData* next = tables.jingJieData.Find(props.JingjieLevel);
  if (!next || !tables.jingJieData.Find(props.JingjieLevel + 1)) return RET_LEVELOP_JINGJIEMAXLIMIT;
  if (IsUnderThunder(visit.player, next->dujieID)) return RET_FAIL;
  if (!HasDone(visit.player, next->taskIDs)) return RET_LEVELOP_TASKUNFINISH;
  if (!PayForRealm(visit, *next)) return RET_LEVELOP_XIUWEILIMIT;
  if (!AwaitThunder(visit, next->dujieID)) ++props.JingjieLevel;
  Claim(visit, next->taskIDs);  // from now on the page shows the next realm's tasks
  return 0;
}

void BreakThrough(Visit& visit, const TosOPLevelUP&, TocOPLevelUP& reply) {
  reply.errCode = RaiseRealm(visit);
  if (reply.errCode) return;
  visit.PushProps({VQPROPTYPE_JINGJIELV, VQPROPTYPE_XIUWEI});
  visit.PushStats(visit.Character(1));
}

// --- The spirit root ---

void PayExp(Visit& visit, int64_t price) {
  CharTotalData& hero = visit.player.chars.at(0);
  hero.mainData->exp -= price;
  visit.PushExp(hero);
}

void AnswerSpiritRoot(GameServer& server) {
  const CsvManager& tables = server.tables;
  const auto rootOf = [&tables](Visit& visit) -> const LingGenData& {
    const LingGenData& root = tables.lingGenData[visit.Pair(RootLevel)];
    if (!visit.Pair(KnowsRoot) || !tables.lingGenData.Find(root.lv + 1)) throw Refusal{};
    if (visit.player.props->JingjieLevel < root.reqJingjieLv)
      throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
    if (visit.player.chars.at(0).mainData->lv < root.reqLv) throw Refusal{RET_LEVEL_NOT_ENOUGH};
    return root;
  };
  server.On(&TosLingGenOp::opType, RootOp::Raise,
            [=](Visit& visit, const TosLingGenOp&, TocLingGenOp&) {
              const LingGenData& root = rootOf(visit);
              const int32_t exp = visit.Pair(RootExp);
              if (exp >= root.exp) throw Refusal{};
              if (visit.player.props->JingjieCurrentXiuwei < root.timesXiuwei)
                throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
              if (visit.player.chars.at(0).mainData->exp < root.timesExp)
                throw Refusal{RET_QISHU_NOTENOUGHMAINCHAREXP};
              std::vector<ItemInfo> pills;
              for (const auto& [id, count] : Counted(root.idArray, root.numArray))
                pills.push_back({.id = id, .count = count});
              TakeAll(visit, pills);
              PayExp(visit, root.timesExp);
              visit.Pay(VQPROPTYPE_XIUWEI, root.timesXiuwei);
              visit.SetPair(RootExp, std::min(exp + root.upexp, root.exp));
            });
  server.On(&TosLingGenOp::opType, RootOp::BreakThrough,
            [=](Visit& visit, const TosLingGenOp&, TocLingGenOp&) {
              const LingGenData& root = rootOf(visit);
              if (visit.Pair(RootExp) < root.exp) throw Refusal{};
              visit.Take(Goods::skyPill, root.butiandan);
              visit.SetPair(RootExp, 0);
              visit.SetPair(RootLevel, root.lv + 1);
              visit.PushStats(visit.player.chars.at(0));
            });
}

}  // namespace

void AnswerRealm(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    player.SetPair(RootLevel, progress == Progress::Beginner ? 1
                              : progress == Progress::Middle ? 2
                                                             : 5);
    player.SetPair(RootExp, 0);
    player.SetPair(KnowsRoot, progress != Progress::Beginner);
    if (progress == Progress::Middle) player.props->JingjieCurrentXiuwei = 50'000;
  });
  server.On(&TosOPLevelUP::type, VQPROPTYPE_JINGJIELV, BreakThrough);
  AnswerSpiritRoot(server);
}
