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
#include "rules/towers.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/palace/grounds.h"
#include "sandbox/palace/palace.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns the building's level, which starts at 1, or 0 if it isn't built.
int32_t LevelIn(const Player& player, int32_t id) {
  const BuildingInfo* building = FindBuilding(player, id);
  return building ? building->addLv + 1 : 0;
}

void TellChanged(Visit& visit, const BuildingInfo& building) {
  TellChange(visit, PalacePart::Buildings, {.infos = {building}});
}

// Returns how much anima the palace has left for more buildings.
int32_t FreeAnima(const CsvManager& tables, const Player& player) {
  int32_t free = tables.jingJieData[player.props->JingjieLevel].lingqi;
  for (const BuildingInfo& building : PalaceOf(player).infos)
    free -= LevelOf(tables, building).animaValue;
  return free;
}

using Cell = std::pair<int32_t, int32_t>;

// Returns whether the building fits into the palace's grid when its upper left cell is `first`.
bool HasRoom(const CsvManager& tables, const TocUpdateDaoChangInfo& palace,
             const JIanZaoData& building, Cell first) {
  std::vector<Cell> taken;
  for (const BuildingInfo& other : palace.infos)
    if (other.cfgID != building.id && !Building::IsFixed(other.cfgID))
      std::ranges::copy(CellsOf(tables.jianzaodata[other.cfgID], Cell{other.posX, other.posY}),
                        std::back_inserter(taken));
  return std::ranges::all_of(CellsOf(building, first), [&](Cell cell) {
    const auto column = tables.jianzaoPostion.find(cell.first);
    return column != tables.jianzaoPostion.end() &&
           std::ranges::count(column->second, cell.second) && !std::ranges::count(taken, cell);
  });
}

Cell ChosenPlace(const Visit& visit, const JIanZaoData& building,
                 const std::vector<int32_t>& params) {
  if (params.size() < 2) throw Refusal{RET_FAIL};
  if (Building::IsFixed(building.id)) return {};
  const Cell first{params[0], params[1]};
  if (!HasRoom(visit.server.tables, PalaceOf(visit.player), building, first))
    throw Refusal{RET_FAIL};
  return first;
}

// The player pays for a building's next level. `released` is the anima that the old level needed.
void PayFor(Visit& visit, const JIanZaoData& level, int32_t released) {
  if (FreeAnima(visit.server.tables, visit.player) + released < level.animaValue)
    throw Refusal{RET_FAIL};
  if (visit.player.props->Diamond < level.diamond) throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  TakeAll(visit, ToItems(Counted(level.ids, level.nums)));
  visit.Pay(VQPROPTYPE_DIAMOND, level.diamond);
}

void Build(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
  const JIanZaoData* row = visit.server.tables.jianzaodata.Find(ask.cfgID);
  const bool hasPalace = palace.yindaoFlag != 0;
  const bool isBlueprint = row && row->lv == 1 && row->Icon != "0";  // others can't be built
  if (!hasPalace || !isBlueprint || FindBuilding(visit.player, row->id)) throw Refusal{RET_FAIL};
  const auto [x, y] = ChosenPlace(visit, *row, ask.params);
  PayFor(visit, *row, /*released=*/0);  // it is the first level
  // The mine produces coins from now on.
  if (row->id == Building::Mine) palace.jKShouQuTime = int32_t(visit.server.now());
  palace.infos.push_back({.cfgID = row->id, .posX = x, .posY = y});
  TellChanged(visit, palace.infos.back());
  visit.PushStats(visit.MainCharacter());  // some buildings strengthen him
}

// Raises a building by a level. The new level needs anima, but that of the old one becomes free.
void RaiseLevel(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  const CsvManager& tables = visit.server.tables;
  BuildingInfo& building = BuildingOf(visit, ask.cfgID);
  const JIanZaoData& present = LevelOf(tables, building);
  const JIanZaoData* next = tables.jianzaodata.Find(present.NextID);
  // Only the gold mine requires a certain realm of the player.
  const int32_t realmNeeded = ask.cfgID == Building::Mine ? present.param1 : 0;
  if (!next || visit.player.props->JingjieLevel < realmNeeded) throw Refusal{RET_FAIL};
  PayFor(visit, *next, /*released=*/present.animaValue);
  ++building.addLv;
  TellChanged(visit, building);
  visit.PushStats(visit.MainCharacter());  // some buildings strengthen him
}

// Pulls a building down. The player gets back a fifth of the items that its first level has cost.
void PullDown(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  const BuildingInfo building = BuildingOf(visit, ask.cfgID);
  if (Building::IsFixed(ask.cfgID)) throw Refusal{RET_FAIL};
  TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
  std::erase_if(palace.infos, [&](const auto& each) { return each.cfgID == ask.cfgID; });
  TellChange(visit, RemovedFrom(PalacePart::Buildings), {.infos = {building}});
  visit.PushStats(visit.MainCharacter());  // some buildings strengthen him
  // Without the mirror, the player loses the small worlds that he has occupied.
  if (ask.cfgID == Building::Mirror) {
    palace.xuntian->infos.clear();
    TellPatrol(visit);
  }
  const JIanZaoData& firstLevel = visit.server.tables.jianzaodata[ask.cfgID];
  std::vector<ItemInfo> back = ToItems(Counted(firstLevel.ids, firstLevel.nums));
  for (ItemInfo& item : back) item.count = (item.count + 4) / 5;  // rounded up
  visit.Give(back);
}

void Move(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  BuildingInfo& building = BuildingOf(visit, ask.cfgID);
  std::tie(building.posX, building.posY) =
      ChosenPlace(visit, visit.server.tables.jianzaodata[ask.cfgID], ask.params);
  TellChanged(visit, building);
}

void EmptyMine(Visit& visit, const TosBuildingOP& ask, TocBuildingOP& reply) {
  if (ask.cfgID != Building::Mine) throw Refusal{RET_FAIL};
  const JIanZaoData& level = LevelOf(visit.server.tables, BuildingOf(visit, ask.cfgID));
  int32_t& lastEmptied = PalaceOf(visit.player).jKShouQuTime;
  const int64_t now = visit.server.now();
  reply.coinNum = GoldMine(level).After(now - lastEmptied);
  lastEmptied = int32_t(now);
  TellChange(visit, PalacePart::Name, /*change=*/{});  // it always tells when he emptied the mine
  visit.Gain(VQPROPTYPE_MONEY, reply.coinNum);
}

}  // namespace

// Three buildings of the palace make the main character stronger, each level by one percent.
void AddPalace(const Player& player, BattleProperty& stats) {
  const auto factorOf = [&](int32_t id) { return 1 + float(LevelIn(player, id)) / 100; };
  stats._atkMax *= factorOf(Building::Arena);
  stats._atkMin *= factorOf(Building::Arena);
  stats._hpMax *= factorOf(Building::Library);
  stats._crdt *= factorOf(Building::Smithy);
}

int32_t PracticeBonus(const Player& player) {
  constexpr int32_t percentPerTowerLevel = 3;
  return percentPerTowerLevel * LevelIn(player, Building::Tower) + GainsOf(player).practice;
}

// One building makes loot more likely in one tower. Returns by how much in this fight, in percent.
int32_t SpoilsBonus(const Visit& visit, int32_t combatPoint) {
  const CsvManager& tables = visit.server.tables;
  const BuildingInfo* building = FindBuilding(visit.player, Building::Immortals);
  const MapData& tower = tables.mapData[tables.challengeData[towerOfImmortals].mapID];
  const bool isInTower = std::ranges::count(tower.combatPointIDs, combatPoint) > 0;
  if (!building || !isInTower) return 0;
  return LevelOf(tables, *building).arrayParam.at(0) / 100;  // the table has it in 1/10000
}

void AnswerBuildings(GameServer& server) {
  server.On(&TosBuildingOP::type, BuildingOp::Build, Build);
  server.On(&TosBuildingOP::type, BuildingOp::Raise, RaiseLevel);
  server.On(&TosBuildingOP::type, BuildingOp::PullDown, PullDown);
  server.On(&TosBuildingOP::type, BuildingOp::Move, Move);
  server.On(&TosBuildingOP::type, BuildingOp::Mine, EmptyMine);
}
