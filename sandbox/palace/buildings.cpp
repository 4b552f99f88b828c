// The player builds, upgrades and moves the buildings of his palace.

#include <algorithm>

#include "config/boss.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/home.h"
#include "config/monster.h"
#include "player/records/BattleProperty.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/goldmine.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/palace/grounds.h"
#include "sandbox/palace/palace.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns the building's level, which starts at 1, or 0 if it isn't built.
int32_t StandingOf(const Player& player, int32_t id) {
  const BuildingInfo* building = FindBuilding(player, id);
  return building ? building->addLv + 1 : 0;
}

void Tell(Visit& visit, const BuildingInfo& building, bool isThere = true) {
  TocUpdateDaoChangInfo push =
      NewsOf(visit.player, isThere ? PalacePart::Buildings : -PalacePart::Buildings);
  push.infos = {building};
  visit.Push(push);
}

int32_t FreeAnima(const CsvManager& tables, const Player& player) {
  int32_t free = tables.jingJieData[player.props->JingjieLevel].lingqi;
  for (const BuildingInfo& building : PalaceOf(player).infos)
    free -= LevelOf(tables, building).animaValue;
  return free;
}

using Cell = std::pair<int32_t, int32_t>;

bool HasRoom(const CsvManager& tables, const TocUpdateDaoChangInfo& palace, const JIanZaoData& row,
             Cell first) {
  std::vector<Cell> taken;
  for (const BuildingInfo& other : palace.infos)
    if (other.cfgID != row.id && !Building::IsFixed(other.cfgID))
      std::ranges::copy(CellsOf(tables.jianzaodata[other.cfgID], Cell{other.posX, other.posY}),
                        std::back_inserter(taken));
  return std::ranges::all_of(CellsOf(row, first), [&](Cell cell) {
    const auto column = tables.jianzaoPostion.find(cell.first);
    return column != tables.jianzaoPostion.end() &&
           std::ranges::count(column->second, cell.second) && !std::ranges::count(taken, cell);
  });
}

Cell PlaceFor(const Visit& visit, const JIanZaoData& row, const std::vector<int32_t>& params) {
  if (params.size() < 2) throw Refusal{RET_FAIL};
  if (Building::IsFixed(row.id)) return {};
  const Cell first{params[0], params[1]};
  if (!HasRoom(visit.server.tables, PalaceOf(visit.player), row, first)) throw Refusal{RET_FAIL};
  return first;
}

void PayFor(Visit& visit, const JIanZaoData& level, int32_t animaBefore) {
  if (FreeAnima(visit.server.tables, visit.player) + animaBefore < level.animaValue)
    throw Refusal{RET_FAIL};
  if (visit.player.props->Diamond < level.diamond) throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  std::vector<ItemInfo> items;
  for (auto [id, count] : Counted(level.ids, level.nums))
    items.push_back({.id = id, .count = count});
  TakeAll(visit, items);
  visit.Pay(VQPROPTYPE_DIAMOND, level.diamond);
}

void Build(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
  const JIanZaoData* row = visit.server.tables.jianzaodata.Find(ask.cfgID);
  if (!palace.yindaoFlag || !row || row->lv != 1 || row->Icon == "0" ||
      FindBuilding(visit.player, ask.cfgID))
    throw Refusal{RET_FAIL};
  const auto [x, y] = PlaceFor(visit, *row, ask.params);
  PayFor(visit, *row, 0);
  if (ask.cfgID == Building::Mine) palace.jKShouQuTime = int32_t(visit.server.now());
  palace.infos.push_back({.cfgID = ask.cfgID, .posX = x, .posY = y});
  Tell(visit, palace.infos.back());
  visit.PushStats(visit.Character(1));
}

void Raise(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  const CsvManager& tables = visit.server.tables;
  BuildingInfo& building = BuildingOf(visit, ask.cfgID);
  const JIanZaoData& now = LevelOf(tables, building);
  const JIanZaoData* next = tables.jianzaodata.Find(now.NextID);
  if (!next || (ask.cfgID == Building::Mine && visit.player.props->JingjieLevel < now.param1))
    throw Refusal{RET_FAIL};
  PayFor(visit, *next, now.animaValue);
  ++building.addLv;
  Tell(visit, building);
  visit.PushStats(visit.Character(1));
}

// Pulls a building down. The player gets back a fifth of the items that its first level has cost,
// but no spirit stones.
void PullDown(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  const BuildingInfo building = BuildingOf(visit, ask.cfgID);
  if (Building::IsFixed(ask.cfgID)) throw Refusal{RET_FAIL};
  TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
  std::erase_if(palace.infos, [&](const auto& each) { return each.cfgID == ask.cfgID; });
  Tell(visit, building, false);
  visit.PushStats(visit.Character(1));
  if (ask.cfgID == Building::Mirror) {
    palace.xuntian->infos.clear();
    TellPatrol(visit);
  }
  std::vector<ItemInfo> rest;
  const JIanZaoData& row = visit.server.tables.jianzaodata[ask.cfgID];
  for (auto [id, count] : Counted(row.ids, row.nums))
    rest.push_back({.id = id, .count = (count + 4) / 5});
  visit.Give(rest);
}

void Move(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  BuildingInfo& building = BuildingOf(visit, ask.cfgID);
  std::tie(building.posX, building.posY) =
      PlaceFor(visit, visit.server.tables.jianzaodata[ask.cfgID], ask.params);
  Tell(visit, building);
}

void EmptyMine(Visit& visit, const TosBuildingOP& ask, TocBuildingOP& reply) {
  if (ask.cfgID != Building::Mine) throw Refusal{RET_FAIL};
  const JIanZaoData& level = LevelOf(visit.server.tables, BuildingOf(visit, ask.cfgID));
  int32_t& since = PalaceOf(visit.player).jKShouQuTime;
  reply.coinNum = GoldMine(level).After(visit.server.now() - since);
  since = int32_t(visit.server.now());
  visit.Push(NewsOf(visit.player, PalacePart::Name));
  visit.Gain(VQPROPTYPE_MONEY, reply.coinNum);
}

}  // namespace

void AddPalace(const Player& player, BattleProperty& stats) {
  const auto grow = [&](int32_t building, std::initializer_list<float BattleProperty::*> values) {
    for (const auto value : values) stats.*value *= 1 + float(StandingOf(player, building)) / 100;
  };
  grow(Building::Arena, {&BattleProperty::_atkMax, &BattleProperty::_atkMin});
  grow(Building::Library, {&BattleProperty::_hpMax});
  grow(Building::Smithy, {&BattleProperty::_crdt});
}

int32_t PracticeBonus(const Player& player) {
  constexpr int32_t percentPerTowerLevel = 3;
  return percentPerTowerLevel * StandingOf(player, Building::Tower) + GainsOf(player).practice;
}

int32_t SpoilsBonus(const Visit& visit, int32_t combatPoint) {
  constexpr int32_t tower = 8, parts = 100;
  const CsvManager& tables = visit.server.tables;
  const BuildingInfo* building = FindBuilding(visit.player, Building::Immortals);
  const MapData& map = tables.mapData[tables.challengeData[tower].mapID];
  if (!building || !std::ranges::count(map.combatPointIDs, combatPoint)) return 0;
  return LevelOf(tables, *building).arrayParam.at(0) / parts;
}

void AnswerBuildings(GameServer& server) {
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosBuildingOP::type, operation, answer);
  };
  on(BuildingOp::Build, Build);
  on(BuildingOp::Raise, Raise);
  on(BuildingOp::PullDown, PullDown);
  on(BuildingOp::Move, Move);
  on(BuildingOp::Mine, EmptyMine);
}
