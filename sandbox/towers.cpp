/*
 * Keeps each player's progress in the towers and lets him fight his way up, one floor per request.
 * Login makes sure that every tower in the table has a state and sends them all to the client. A
 * fight request looks up the same state, fights the floor it names, and changes it only after a
 * win, so a lost floor can be tried again.
 */
#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// How high the player has climbed in each tower, and the floor that awaits him.
struct Towers : wire::Message {
  std::vector<ChallengeInstance> all;
  static const wire::Schema schema;
};
MESSAGE(Towers, REP(1, all));

// Adds a missing state. The reference points into the vector, so adding another tower can
// invalidate it.
ChallengeInstance& StateOf(const Player& player, int32_t tower) {
  std::vector<ChallengeInstance>& all = player.Of<Towers>().all;
  for (ChallengeInstance& each : all)
    if (each.fubenID == tower) return each;
  return all.emplace_back(ChallengeInstance{.fubenID = tower, .curfloor = 1});
}

void Push(Visit& visit, std::vector<ChallengeInstance> towers) {
  visit.Push(TocActorChallengeInstanceData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                           .infos = std::move(towers)});
}

// The top floor stays the last one.
void Climb(Visit& visit, ChallengeInstance& state, const ChallengeData& tower) {
  // Must come before `curfloor` moves on, since it still names the floor just won.
  state.maxfloor = std::max(state.maxfloor, state.curfloor);
  // With `floorMax` 50, a win on floor 50 leaves both numbers at 50.
  state.curfloor = std::min(state.curfloor + 1, tower.floorMax);
  Push(visit, {state});
  visit.Count(TaskManner::ChallengeServerDataFloorClear, state.maxfloor, tower.id);
  visit.Count(TaskManner::LeiJiTongGuanTiaoZhanCengShu, 1, tower.id);
}

}  // namespace

void AnswerTowers(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtLogin([&tables](Visit& visit) {
    for (const auto [id, tower] : tables.challengeData) StateOf(visit.player, id);
    Push(visit, visit.player.Of<Towers>().all);
  });

  server.On(&TosFightFuBen::fubenType, VQINSTANCETYPE_CHALLENGE,
            [&](Visit& visit, const TosFightFuBen& ask, TocFightFuBen& reply) {
              const ChallengeData* tower = tables.challengeData.Find(ask.fubenid);
              const MapData* map = tower ? tables.mapData.Find(tower->mapID) : nullptr;
              // An unknown tower also leaves `map` null, so `tower` is read only if it was found.
              if (!map || visit.player.props->JingjieLevel < tower->jingjieLv)
                throw Refusal{RET_FAIL};
              ChallengeInstance& state = StateOf(visit.player, tower->id);
              const int32_t floor = state.curfloor;
              // After the top floor is won, `curfloor` still names it, so only `maxfloor` prevents
              // a second reward.
              if (floor > std::ssize(map->combatPointIDs) || state.maxfloor >= tower->floorMax)
                throw Refusal{RET_FAIL};
              // Floors count from 1, so floor 1 is at index 0.
              const CombatPoint& point = tables.combatPoint[map->combatPointIDs[size_t(floor) - 1]];
              reply.indexs = {floor};
              reply.fightInfos = {server.Fight(visit.player, point)};
              const bool isWon = reply.fightInfos[0].IsSuccess;
              reply.failIndex = isWon ? -1 : floor;
              reply.fightRewards = {isWon ? server.Pay(visit, point)
                                          : TocFightReward{.MapID = map->mapID}};
              if (isWon) Climb(visit, state, *tower);
            });
}
