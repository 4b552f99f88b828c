// The palace's garden, where the player hatches spirit beasts, which bring him materials.

#include "rules/beasts.h"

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

void TellChanged(Visit& visit, LingShouYuanInfo changed) {
  TellChange(visit, PalacePart::Beasts, {.shouyuan = std::move(changed)});
}
void TellRemoved(Visit& visit, LingShouYuanInfo removed) {
  TellChange(visit, RemovedFrom(PalacePart::Beasts), {.shouyuan = std::move(removed)});
}

LingShouInfo& BeastOf(Visit& visit, int64_t index) {
  return Find(PalaceOf(visit.player).shouyuan->lingshous, &LingShouInfo::index, index, RET_FAIL);
}

void Release(Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
  const LingShouInfo beast = BeastOf(visit, ask.index);
  std::erase_if(PalaceOf(visit.player).shouyuan->lingshous,
                [&](const LingShouInfo& each) { return each.index == ask.index; });
  TellRemoved(visit, {.lingshous = {beast}});
}

// Feeds a spirit beast, which takes it to later stages. Afterwards it yields more items.
void Feed(Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
  LingShouInfo& beast = BeastOf(visit, ask.index);
  const int32_t stagesLeft = lastStageOfBeast - beast.chanChuValue;
  if (stagesLeft < 1) throw Refusal{RET_FAIL};
  const int32_t stages = ask.type == BeastOp::RaiseFully ? stagesLeft : 1;
  const LingShouData& kind = visit.server.tables.LingShouDatas[beast.cfgID];
  TakeAll(visit, {{.id = Goods::spiritGrain, .count = stages * kind.count}});
  beast.chanChuValue += stages;
  beast.baoShiValue = beast.chanChuValue * 100 / lastStageOfBeast;  // in percent
  TellChanged(visit, {.lingshous = {beast}});
}

// A beast yields items when it is old enough. Afterwards its age counts from 0 again.
void Harvest(Visit& visit, const TosLingShouOP& ask, TocLingShouOP& reply) {
  LingShouInfo& beast = BeastOf(visit, ask.index);
  const LingShouData& kind = visit.server.tables.LingShouDatas[beast.cfgID];
  const JIanZaoData& garden = LevelOf(visit.server.tables, BuildingOf(visit, Building::Beasts));
  const int32_t partOfTime = garden.arrayParam.at(1);  // a better garden saves time
  const int64_t years = (visit.server.now() - beast.bornTime) / palaceYear;
  if (years < RipeAge(kind, partOfTime)) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  beast.bornTime = int32_t(visit.server.now());
  TellChanged(visit, {.lingshous = {beast}});
  // A beast that was fed more often yields more. `baoShiValue` says in percent how much it has had.
  const int32_t percentYielded = 100 + percentMorePerPercent * beast.baoShiValue;
  reply.items = {{.id = kind.rewardIDs, .count = kind.rewardNums * percentYielded / 100}};
  visit.Give(reply.items);
}

// Hatches a spirit beast from a nest, if the garden has room for another one.
void Hatch(Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
  LingShouYuanInfo& garden = *PalaceOf(visit.player).shouyuan;
  PackageItemInfo& nest = Find(garden.items, &PackageItemInfo::index, ask.index, RET_FAIL);
  const JIanZaoData& level = LevelOf(visit.server.tables, BuildingOf(visit, Building::Beasts));
  const int32_t mostBeasts = level.arrayParam.at(0);
  if (std::ssize(garden.lingshous) >= mostBeasts) throw Refusal{RET_FAIL};
  garden.lingshous.push_back({.index = ++visit.player.lastItem,
                              .bornTime = int32_t(visit.server.now()),
                              .cfgID = nest.configID,
                              .sex = visit.server.dice.Draw(0, 2)});
  const LingShouInfo& hatched = garden.lingshous.back();
  if (--nest.count > 0) return TellChanged(visit, {.items = {nest}, .lingshous = {hatched}});
  TellRemoved(visit, {.items = {nest}});  // it was the last nest of its kind
  std::erase_if(garden.items, [&](const PackageItemInfo& each) { return each.index == ask.index; });
  TellChanged(visit, {.lingshous = {hatched}});
}

}  // namespace

// Puts nests of beasts into the palace's garden. Returns false for other items or without a garden.
bool KeepNests(Visit& visit, int32_t item, int32_t count) {
  auto& garden = PalaceOf(visit.player).shouyuan;
  const bool isNest = visit.server.tables.LingShouDatas.Find(item);
  if (!garden || !isNest) return false;
  PackageItemInfo& nest = FindOrAdd(garden->items, &PackageItemInfo::configID, item);
  if (nest.index == 0) nest.index = ++visit.player.lastItem;
  nest.count += count;
  TellChanged(visit, {.items = {nest}});
  return true;
}

// Registers all that the server does about spirit beasts.
void AnswerBeasts(GameServer& server) {
  server.On(&TosLingShouOP::type, BeastOp::Release, Release);
  server.On(&TosLingShouOP::type, BeastOp::Raise, Feed);
  server.On(&TosLingShouOP::type, BeastOp::RaiseFully, Feed);
  server.On(&TosLingShouOP::type, BeastOp::Harvest, Harvest);
  server.On(&TosLingShouOP::type, BeastOp::Hatch, Hatch);
}
