// On a patrol, the player searches for small worlds with a mirror in his palace. He can occupy
// these worlds, and they bring him items.

#include "rules/patrol.h"

#include <algorithm>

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

SmallWorldInfo& WorldAt(Visit& visit, int32_t slot) {
  std::vector<SmallWorldInfo>& held = PalaceOf(visit.player).xuntian->infos;
  if (slot < 0 || slot >= std::ssize(held)) throw Refusal{RET_FAIL};
  return held[size_t(slot)];
}

void Search(GameServer& server, Found& found) {
  std::vector<int32_t> kinds;
  for (const auto [id, world] : server.tables.SmallWorldDatas) kinds.push_back(id);
  found.worlds.clear();
  for (int32_t i = 0; i < worldsOfPatrol && !kinds.empty(); ++i) {
    const auto kind = kinds.begin() + server.dice.Draw(0, int32_t(kinds.size()));
    found.worlds.push_back({.dbID = ++found.lastWorld, .cfgID = *kind, .rate = 100});
    kinds.erase(kind);
  }
  found.worlds.back().flag = 1;  // somebody else has already taken it
}

void GoOnPatrol(Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP& reply) {
  BuildingOf(visit, Building::Mirror);
  Found& found = visit.player.Of<Found>();
  const bool isAgain = ask.params.empty() || ask.params[0] == 0;
  if (isAgain || found.worlds.empty()) {
    int32_t& left = PalaceOf(visit.player).xuntian->Times;
    if (isAgain && left < 1) throw Refusal{RET_FIGHT_CHALLENGETIMESLIMIT};
    if (isAgain) --left;
    Search(visit.server, found);
    TellPatrol(visit);
  }
  reply.infos = found.worlds;
}

void Occupy(Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP&) {
  std::vector<SmallWorldInfo>& held = PalaceOf(visit.player).xuntian->infos;
  SmallWorldInfo& world = Find(visit.player.Of<Found>().worlds, &SmallWorldInfo::dbID,
                               ask.params.empty() ? 0 : ask.params[0], RET_FAIL);
  const JIanZaoData& mirror = LevelOf(visit.server.tables, BuildingOf(visit, Building::Mirror));
  if (world.flag || std::ssize(held) >= mirror.arrayParam.at(0)) throw Refusal{RET_FAIL};
  world.flag = 1;
  held.push_back(world);
  held.back().createTime = int32_t(visit.server.now());
  TellPatrol(visit);
}

// Gives the items for each full year in a small world. A year lasts `chanchuTime` seconds.
void Claim(Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP& reply) {
  SmallWorldInfo& world = WorldAt(visit, ask.index);
  const SmallWorldData& kind = visit.server.tables.SmallWorldDatas[world.cfgID];
  const int32_t explored = int32_t(visit.server.now()) - world.createTime - world.value;
  const int32_t years = std::min(explored, kind.SumTime) / kind.chanchuTime;
  if (years < 1) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  world.value += explored - explored % kind.chanchuTime;
  TellPatrol(visit);
  for (auto [id, count] : Counted(kind.ids, kind.nums))
    reply.items.push_back({.id = id, .count = count * years});
  visit.Give(reply.items);
}

void GiveUp(Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP&) {
  WorldAt(visit, ask.index);
  auto& held = PalaceOf(visit.player).xuntian->infos;
  held.erase(held.begin() + ask.index);
  TellPatrol(visit);
}

}  // namespace

void AnswerPatrol(GameServer& server) {
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosXunTianJingOP::type, operation, answer);
  };
  on(PatrolOp::Patrol, GoOnPatrol);
  on(PatrolOp::Occupy, Occupy);
  on(PatrolOp::Claim, Claim);
  on(PatrolOp::GiveUp, GiveUp);
}
