// On a patrol, the player finds small worlds with his palace's mirror. They can bring him items.

#include "rules/patrol.h"

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/home.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "sandbox/palace/grounds.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct Found : wire::Message {
  std::vector<SmallWorldInfo> worlds;
  int32_t lastWorld{};
  static const wire::Schema schema;
};
MESSAGE(Found, REP(1, worlds), OPT(2, lastWorld));

constexpr int32_t taken = 1;  // the flag of a small world that somebody has occupied

SmallWorldInfo& OccupiedWorld(Visit& visit, int32_t slot) {
  std::vector<SmallWorldInfo>& occupied = PalaceOf(visit.player).xuntian->infos;
  if (slot < 0 || slot >= std::ssize(occupied)) throw Refusal{RET_FAIL};
  return occupied[size_t(slot)];
}

// Finds small worlds of different kinds. Marks the last one as taken, as if by a faster player.
void Search(GameServer& server, Found& found) {
  std::vector<int32_t> kinds;
  for (const auto [id, world] : server.tables.SmallWorldDatas) kinds.push_back(id);
  found.worlds.clear();
  for (int32_t i = 0; i < worldsOfPatrol; ++i) {  // the table has more kinds than this
    const auto kind = kinds.begin() + server.dice.Draw(0, int32_t(kinds.size()));
    found.worlds.push_back({.dbID = ++found.lastWorld, .cfgID = *kind, .rate = 100});
    kinds.erase(kind);
  }
  found.worlds.back().flag = taken;
}

// Shows the player the small worlds that he found last time, or searches for new ones, which uses
// up one of today's patrols. If he only wants to see the last worlds but has none, it is free.
void GoOnPatrol(Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP& reply) {
  if (!FindBuilding(visit.player, Building::Mirror)) throw Refusal{RET_FAIL};
  Found& found = visit.player.Of<Found>();
  enum Choice : int32_t { SearchAgain, SeeLastWorlds };
  const bool searchesAgain = ask.params.empty() || ask.params[0] == SearchAgain;
  if (searchesAgain) {
    int32_t& patrolsLeft = PalaceOf(visit.player).xuntian->Times;
    if (patrolsLeft < 1) throw Refusal{RET_FIGHT_CHALLENGETIMESLIMIT};
    --patrolsLeft;
  }
  if (searchesAgain || found.worlds.empty()) {
    Search(visit.server, found);
    TellPatrol(visit);
  }
  reply.infos = found.worlds;
}

void Occupy(Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP&) {
  const int32_t id = ask.params.empty() ? 0 : ask.params[0];
  SmallWorldInfo& world =
      Find(visit.player.Of<Found>().worlds, &SmallWorldInfo::dbID, id, RET_FAIL);
  std::vector<SmallWorldInfo>& occupied = PalaceOf(visit.player).xuntian->infos;
  const JIanZaoData& mirror = LevelOf(visit.server.tables, BuildingOf(visit, Building::Mirror));
  if (world.flag == taken || std::ssize(occupied) >= mirror.arrayParam.at(0))
    throw Refusal{RET_FAIL};  // it is taken, or he has as many as his mirror allows
  world.flag = taken;
  occupied.push_back(world);
  occupied.back().createTime = int32_t(visit.server.now());
  TellPatrol(visit);
}

// Gives the items for each full year in a small world. A year lasts `chanchuTime` seconds. The
// world stores the items of SumTime seconds at most, and the rest is lost.
void Claim(Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP& reply) {
  SmallWorldInfo& world = OccupiedWorld(visit, ask.index);
  const SmallWorldData& kind = visit.server.tables.SmallWorldDatas[world.cfgID];
  int32_t& secondsPaid = world.value;
  const int32_t unpaid = int32_t(visit.server.now()) - world.createTime - secondsPaid;
  const int32_t years = std::min(unpaid, kind.SumTime) / kind.chanchuTime;
  if (years < 1) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  secondsPaid += unpaid - unpaid % kind.chanchuTime;  // the year that has begun counts next time
  TellPatrol(visit);
  for (auto [id, count] : Counted(kind.ids, kind.nums))
    reply.items.push_back({.id = id, .count = count * years});
  visit.Give(reply.items);
}

void GiveUp(Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP&) {
  OccupiedWorld(visit, ask.index);  // refuses a wrong index
  std::vector<SmallWorldInfo>& occupied = PalaceOf(visit.player).xuntian->infos;
  occupied.erase(occupied.begin() + ask.index);
  TellPatrol(visit);
}

}  // namespace

void AnswerPatrol(GameServer& server) {
  server.On(&TosXunTianJingOP::type, PatrolOp::Patrol, GoOnPatrol);
  server.On(&TosXunTianJingOP::type, PatrolOp::Occupy, Occupy);
  server.On(&TosXunTianJingOP::type, PatrolOp::Claim, Claim);
  server.On(&TosXunTianJingOP::type, PatrolOp::GiveUp, GiveUp);
}
