#include "sandbox/bosses/bosses.h"

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/taskrows.h"
#include "protocol/ids.h"
#include "sandbox/bosses/parts.h"

using namespace GameServerMessage;
using namespace QuorinProto;

const BossData& BossOf(const GameServer& server, int32_t id) {
  const BossData* boss = server.tables.bossData.Find(id);
  if (!boss) throw Refusal{RET_BOSS_CANNOTFIND};
  return *boss;
}

int32_t LevelOf(const Player& player) {
  return player.chars.at(0).mainData->lv;
}

std::span<const Player> BossHunters(GameServer& server) {
  return std::span(server.Others()).first(std::min<size_t>(server.Others().size(), 3));
}

void PushBosses(Visit& visit, std::vector<BossInfo> infos) {
  visit.Push(TocActorBossData{.bossType = VQBOSSTYPE_SINGLE, .infos = std::move(infos)});
}

namespace {

void ChallengeBoss(Visit& visit, const TosChallengeBoss& ask, TocChallengeBoss& reply) {
  const BossData& row = BossOf(visit.server, ask.bossID);
  if (IsOwn(row.type)) {
    FightOwn(visit, row, reply);
    visit.Count(TaskManner::TiaozhanSelfBossTimes);
  } else {
    FightShared(visit, row, reply);
  }
  // Despite its name, this counts attacks, even if the boss survives.
  visit.Count(TaskManner::KillBossIDTims, 1, ask.bossID);
}

}  // namespace

// Registers all that the server does about bosses.
void AnswerBosses(GameServer& server) {
  AnswerOwnBosses(server);
  AnswerFieldBosses(server);
  AnswerSharedBosses(server);
  // If ChallengeBoss refuses, the server tells the client that such a fight won't begin.
  server.On(VQCommonFightFail_ChallengeBoss, ChallengeBoss);
}
