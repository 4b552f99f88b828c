// The palace's garden, where the player hatches spirit beasts, which bring him materials.

#include "rules/beasts.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/home.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/goods.h"
#include "sandbox/palace/grounds.h"
#include "sandbox/palace/palace.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

void Tell(Visit& visit, int32_t part, LingShouYuanInfo garden) {
  TocUpdateDaoChangInfo push = NewsOf(visit.player, part);
  push.shouyuan = std::move(garden);
  visit.Push(push);
}

LingShouInfo& BeastOf(Visit& visit, int64_t index) {
  return Find(PalaceOf(visit.player).shouyuan->lingshous, &LingShouInfo::index, index, RET_FAIL);
}

void Release(Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
  const LingShouInfo beast = BeastOf(visit, ask.index);
  std::erase_if(PalaceOf(visit.player).shouyuan->lingshous,
                [&](const LingShouInfo& each) { return each.index == ask.index; });
  Tell(visit, -PalacePart::Beasts, {.lingshous = {beast}});
}

void Raise(Visit& visit, int64_t index, int32_t stages) {
  LingShouInfo& beast = BeastOf(visit, index);
  stages = std::min(stages, lastStageOfBeast - beast.chanChuValue);
  if (stages < 1) throw Refusal{RET_FAIL};
  const LingShouData& kind = visit.server.tables.LingShouDatas[beast.cfgID];
  TakeAll(visit, {{.id = Goods::spiritGrain, .count = stages * kind.count}});
  beast.chanChuValue += stages;
  beast.baoShiValue = beast.chanChuValue * 100 / lastStageOfBeast;
  Tell(visit, PalacePart::Beasts, {.lingshous = {beast}});
}

void Harvest(Visit& visit, const TosLingShouOP& ask, TocLingShouOP& reply) {
  const CsvManager& tables = visit.server.tables;
  LingShouInfo& beast = BeastOf(visit, ask.index);
  const LingShouData& kind = tables.LingShouDatas[beast.cfgID];
  const JIanZaoData& garden = LevelOf(tables, BuildingOf(visit, Building::Beasts));
  const int64_t years = (visit.server.now() - beast.bornTime) / palaceYear;
  if (years < RipeAge(kind, garden.arrayParam.at(1))) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  beast.bornTime = int32_t(visit.server.now());
  Tell(visit, PalacePart::Beasts, {.lingshous = {beast}});
  reply.items = {
      {.id = kind.rewardIDs,
       .count = kind.rewardNums * (100 + percentMorePerPercent * beast.baoShiValue) / 100}};
  visit.Give(reply.items);
}

void Hatch(Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
  LingShouYuanInfo& garden = *PalaceOf(visit.player).shouyuan;
  PackageItemInfo& nest = Find(garden.items, &PackageItemInfo::index, ask.index, RET_FAIL);
  const JIanZaoData& level = LevelOf(visit.server.tables, BuildingOf(visit, Building::Beasts));
  if (std::ssize(garden.lingshous) >= level.arrayParam.at(0)) throw Refusal{RET_FAIL};
  garden.lingshous.push_back({.index = ++visit.player.lastItem,
                              .bornTime = int32_t(visit.server.now()),
                              .cfgID = nest.configID,
                              .sex = visit.server.dice.Draw(0, 2)});
  if (--nest.count) {
    Tell(visit, PalacePart::Beasts, {.items = {nest}, .lingshous = {garden.lingshous.back()}});
    return;
  }
  Tell(visit, -PalacePart::Beasts, {.items = {nest}});
  std::erase_if(garden.items, [&](const PackageItemInfo& each) { return each.index == ask.index; });
  Tell(visit, PalacePart::Beasts, {.lingshous = {garden.lingshous.back()}});
}

}  // namespace

bool KeepNests(Visit& visit, int32_t item, int32_t count) {
  auto& garden = PalaceOf(visit.player).shouyuan;
  if (!garden || !visit.server.tables.LingShouDatas.Find(item)) return false;
  const auto known = std::ranges::find(garden->items, item, &PackageItemInfo::configID);
  PackageItemInfo& nest = known != garden->items.end()
                              ? *known
                              : garden->items.emplace_back(PackageItemInfo{
                                    .index = ++visit.player.lastItem, .configID = item});
  nest.count += count;
  Tell(visit, PalacePart::Beasts, LingShouYuanInfo{.items = {nest}});
  return true;
}

void AnswerBeasts(GameServer& server) {
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosLingShouOP::type, operation, answer);
  };
  on(BeastOp::Release, Release);
  on(BeastOp::Raise,
     [](Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) { Raise(visit, ask.index, 1); });
  on(BeastOp::RaiseFully, [](Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
    Raise(visit, ask.index, lastStageOfBeast);
  });
  on(BeastOp::Harvest, Harvest);
  on(BeastOp::Hatch, Hatch);
}
