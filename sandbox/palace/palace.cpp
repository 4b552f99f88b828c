#include "sandbox/palace/palace.h"

#include <algorithm>

#include "config/boss.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/home.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/welfare.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/social/others.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Building {
  Tower = 1001,
  Arena = 2001,
  Library = 3001,
  Smithy = 4001,
  Beasts = 5001,
  Mine = 6001,
  Peaches = 7001,
  Mirror = 8001,
  Immortals = 9001,
  Mansions = 17001
};
constexpr int32_t fixedPlaces[] = {5001, 7001, 9001, 23001};
constexpr int32_t firstImmortalRealm = 73;
constexpr const char* nameless = "val";  // so far

bool IsFixed(int32_t building) {
  return std::ranges::count(fixedPlaces, building) > 0;
}

TocUpdateDaoChangInfo& PalaceOf(const Player& player) {
  return player.Of<TocUpdateDaoChangInfo>();
}

// --- What the client is told ---

enum Part { Name = 1, Buildings, Garden, Patrol, Ruins, All = 101 };

// The part itself is still to be filled in. What is gone comes with a minus.
TocUpdateDaoChangInfo News(const Player& player, int32_t part) {
  const TocUpdateDaoChangInfo& own = PalaceOf(player);
  return {.actorID = -1,
          .updateType = part,
          .name = own.name,
          .yindaoFlag = own.yindaoFlag,
          .jKShouQuTime = own.jKShouQuTime};
}

void TellBuilding(Visit& visit, const BuildingInfo& building, bool isThere = true) {
  TocUpdateDaoChangInfo push = News(visit.player, isThere ? Buildings : -Buildings);
  push.infos = {building};
  visit.Push(push);
}
void TellGarden(Visit& visit, int32_t part, LingShouYuanInfo garden) {
  TocUpdateDaoChangInfo push = News(visit.player, part);
  push.shouyuan = std::move(garden);
  visit.Push(push);
}
void TellPatrol(Visit& visit) {
  TocUpdateDaoChangInfo push = News(visit.player, Patrol);
  push.xuntian = PalaceOf(visit.player).xuntian;
  visit.Push(push);
}
void TellRuins(Visit& visit) {
  TocUpdateDaoChangInfo push = News(visit.player, Ruins);
  push.xianfu = PalaceOf(visit.player).xianfu;
  visit.Push(push);
}
void TellAll(Visit& visit) {
  TocUpdateDaoChangInfo push = PalaceOf(visit.player);
  push.actorID = -1;
  push.updateType = All;
  visit.Push(push);
}

// --- Buildings ---

const BuildingInfo* FindBuilding(const TocUpdateDaoChangInfo& palace, int32_t id) {
  const auto building = std::ranges::find(palace.infos, id, &BuildingInfo::cfgID);
  return building == palace.infos.end() ? nullptr : &*building;
}
BuildingInfo& BuildingOf(Visit& visit, int32_t id) {
  return Find(PalaceOf(visit.player).infos, &BuildingInfo::cfgID, id, RET_FAIL);
}
// Its level, or 0 while it isn't built.
int32_t StandingOf(const Player& player, int32_t id) {
  const BuildingInfo* building = FindBuilding(PalaceOf(player), id);
  return building ? building->addLv + 1 : 0;
}
const JIanZaoData& LevelOf(const CsvManager& tables, const BuildingInfo& building) {
  return tables.jianzaodata[building.cfgID + building.addLv];
}

int32_t FreeAnima(const CsvManager& tables, const Player& player) {
  int32_t free = tables.jingJieData[player.props->JingjieLevel].lingqi;
  for (const BuildingInfo& building : PalaceOf(player).infos)
    free -= LevelOf(tables, building).animaValue;
  return free;
}

using Cell = std::pair<int32_t, int32_t>;

// Two high, from the upper left.
std::vector<Cell> CellsOf(const JIanZaoData& row, Cell first) {
  std::vector<Cell> cells;
  for (int32_t i = 0; i < row.unit; ++i)
    cells.emplace_back(first.first + i / 2, first.second - i % 2);
  return cells;
}

bool HasRoom(const CsvManager& tables, const TocUpdateDaoChangInfo& palace, const JIanZaoData& row,
             Cell first) {
  std::vector<Cell> taken;
  for (const BuildingInfo& other : palace.infos)
    if (other.cfgID != row.id && !IsFixed(other.cfgID))
      std::ranges::copy(CellsOf(tables.jianzaodata[other.cfgID], {other.posX, other.posY}),
                        std::back_inserter(taken));
  return std::ranges::all_of(CellsOf(row, first), [&](Cell cell) {
    const auto column = tables.jianzaoPostion.find(cell.first);
    return column != tables.jianzaoPostion.end() &&
           std::ranges::count(column->second, cell.second) && !std::ranges::count(taken, cell);
  });
}

Cell PlaceFor(const Visit& visit, const JIanZaoData& row, const std::vector<int32_t>& params) {
  if (params.size() < 2) throw Refusal{RET_FAIL};
  if (IsFixed(row.id)) return {};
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

void AnswerBuildings(GameServer& server) {
  const CsvManager& tables = server.tables;
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosBuildingOP::type, operation, answer);
  };
  on(BuildingOp::Build, [&](Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
    TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
    const JIanZaoData* row = tables.jianzaodata.Find(ask.cfgID);
    if (!palace.yindaoFlag || !row || row->lv != 1 || row->Icon == "0" ||
        FindBuilding(palace, ask.cfgID))
      throw Refusal{RET_FAIL};
    const auto [x, y] = PlaceFor(visit, *row, ask.params);
    PayFor(visit, *row, 0);
    if (ask.cfgID == Mine) palace.jKShouQuTime = int32_t(server.now());
    palace.infos.push_back({.cfgID = ask.cfgID, .posX = x, .posY = y});
    TellBuilding(visit, palace.infos.back());
    visit.PushStats(visit.Character(1));
  });
  on(BuildingOp::Raise, [&](Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
    BuildingInfo& building = BuildingOf(visit, ask.cfgID);
    const JIanZaoData& now = LevelOf(tables, building);
    const JIanZaoData* next = tables.jianzaodata.Find(now.NextID);
    if (!next || (ask.cfgID == Mine && visit.player.props->JingjieLevel < now.param1))
      throw Refusal{RET_FAIL};
    PayFor(visit, *next, now.animaValue);
    ++building.addLv;
    TellBuilding(visit, building);
    visit.PushStats(visit.Character(1));
  });
  // A fifth of what it has cost at first comes back.
  on(BuildingOp::PullDown, [&](Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
    const BuildingInfo building = BuildingOf(visit, ask.cfgID);
    if (IsFixed(ask.cfgID)) throw Refusal{RET_FAIL};
    TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
    std::erase_if(palace.infos, [&](const auto& each) { return each.cfgID == ask.cfgID; });
    TellBuilding(visit, building, false);
    visit.PushStats(visit.Character(1));
    if (ask.cfgID == Mirror) {
      palace.xuntian->infos.clear();
      TellPatrol(visit);
    }
    std::vector<ItemInfo> rest;
    const JIanZaoData& row = tables.jianzaodata[ask.cfgID];
    for (auto [id, count] : Counted(row.ids, row.nums))
      rest.push_back({.id = id, .count = (count + 4) / 5});
    visit.Give(rest);
  });
  on(BuildingOp::Move, [&](Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
    BuildingInfo& building = BuildingOf(visit, ask.cfgID);
    std::tie(building.posX, building.posY) =
        PlaceFor(visit, tables.jianzaodata[ask.cfgID], ask.params);
    TellBuilding(visit, building);
  });
  on(BuildingOp::Mine, [&](Visit& visit, const TosBuildingOP& ask, TocBuildingOP& reply) {
    constexpr int64_t tenThousand = 10'000, secondsPerYear = 3600;
    if (ask.cfgID != Mine) throw Refusal{RET_FAIL};
    const JIanZaoData& level = LevelOf(tables, BuildingOf(visit, ask.cfgID));
    int32_t& since = PalaceOf(visit.player).jKShouQuTime;
    const int64_t seconds = server.now() - since;
    reply.coinNum = std::min(seconds * (level.arrayParam.at(0) * tenThousand / secondsPerYear),
                             level.arrayParam.at(1) * tenThousand);
    since = int32_t(server.now());
    visit.Push(News(visit.player, Name));
    visit.Gain(VQPROPTYPE_MONEY, reply.coinNum);
  });
}

// --- The peach garden ---

namespace Peach {

enum Pairs { LastTask = 56, Task, Anger, FreeTasks, IsDone };
constexpr int32_t mostAnger = 50, angerPerTask = 10, peach = 542;

void Drop(Visit& visit, const TaskInfo& task) {
  visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_DEL, .tasks = {task}});
  std::erase_if(visit.player.Of<Tasks>().all,
                [id = task.taskID](const TaskInfo& each) { return each.taskID == id; });
}

void Begin(Visit& visit, int32_t id) {
  std::vector<TaskInfo>& tasks = visit.player.Of<Tasks>().all;
  std::erase_if(tasks, [=](const TaskInfo& each) { return each.taskID == id; });
  tasks.push_back({.taskID = id, .status = VQTASKSTATUS_ACTIVE});
  visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .tasks = {tasks.back()}});
}

std::vector<int32_t> TasksOf(const CsvManager& tables, TaskType type) {
  std::vector<int32_t> ids;
  for (const auto [id, task] : tables.taskData)
    if (task->type == type) ids.push_back(id);
  return ids;
}

// One whose reward still waits would be lost.
std::vector<int32_t> Choice(const Visit& visit) {
  constexpr int32_t claimFirst = 1648;
  std::vector<int32_t> free = TasksOf(visit.server.tables, TaskType::PanTaoYuanDayTask);
  for (const TaskInfo& task : visit.player.Of<Tasks>().all) std::erase(free, task.taskID);
  if (free.empty()) throw Refusal{claimFirst};
  return free;
}

// The tree grows angry with each task that is done.
void Look(Visit& visit) {
  const std::vector<TaskInfo> tasks = visit.player.Of<Tasks>().all;
  for (const TaskInfo& task : tasks) {
    const ::Task* row = visit.server.tables.taskData.Find(task.taskID);
    if (!row || row->type != TaskType::PanTaoYuanDayTask || task.status < VQTASKSTATUS_FINISH)
      continue;
    if (visit.Pair(Task) == task.taskID && !visit.Pair(IsDone)) {
      visit.SetPair(IsDone, 1);
      visit.SetPair(Anger, std::min(mostAnger, visit.Pair(Anger) + angerPerTask));
    }
    if (task.status != VQTASKSTATUS_REWARD) continue;
    if (visit.Pair(Task) == task.taskID) visit.SetPair(Task, 0);
    Drop(visit, task);
  }
}

// One that he still has would begin anew, and its reward be lost.
void CheckLast(const Visit& visit) {
  constexpr int32_t hasIt = 1317;
  for (const TaskInfo& task : visit.player.Of<Tasks>().all)
    if (task.taskID == visit.Pair(LastTask) && task.status != VQTASKSTATUS_REWARD)
      throw Refusal{hasIt};
}

void Answer(GameServer& server) {
  constexpr int32_t resetPrice = 100;
  enum { Take, GiveUp, TakeLast };
  server.On(&TosBuildingOP::type, BuildingOp::PeachTask,
            [&](Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
              BuildingOf(visit, Peaches);
              const int32_t what = ask.params.empty() ? -1 : ask.params[0];
              const int32_t current = visit.Pair(Task);
              if (what == Take && !current && !visit.Pair(IsDone)) {
                const std::vector<int32_t> choice = Choice(visit);
                const int32_t left = visit.Pair(FreeTasks);
                if (!left) visit.Pay(VQPROPTYPE_DIAMOND, resetPrice);
                if (left) visit.SetPair(FreeTasks, left - 1);
                visit.SetPair(Task,
                              choice.at(size_t(visit.server.dice.Draw(0, int32_t(choice.size())))));
                Begin(visit, visit.Pair(Task));
              } else if (what == GiveUp && current && !visit.Pair(IsDone)) {
                visit.SetPair(Task, 0);
                Drop(visit, {.taskID = current, .status = VQTASKSTATUS_ACTIVE});
              } else if (what == TakeLast && visit.Pair(Anger) >= mostAnger) {
                CheckLast(visit);
                visit.SetPair(Anger, 0);
                Begin(visit, visit.Pair(LastTask));
              } else {
                throw Refusal{RET_FAIL};
              }
            });
  server.AfterAnswers(Look);
}

}  // namespace Peach

// --- Beasts ---

constexpr int32_t secondsPerYear = 4320;

void AnswerBeasts(GameServer& server) {
  const CsvManager& tables = server.tables;
  constexpr int32_t lastStage = 10, spiritGrain = 802;
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosLingShouOP::type, operation, answer);
  };
  const auto beastOf = [](Visit& visit, int64_t index) -> LingShouInfo& {
    return Find(PalaceOf(visit.player).shouyuan->lingshous, &LingShouInfo::index, index, RET_FAIL);
  };
  on(BeastOp::Release, [=](Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
    const LingShouInfo beast = beastOf(visit, ask.index);
    std::erase_if(PalaceOf(visit.player).shouyuan->lingshous,
                  [&](const LingShouInfo& each) { return each.index == ask.index; });
    TellGarden(visit, -Garden, {.lingshous = {beast}});
  });
  const auto raise = [=, &tables](Visit& visit, int64_t index, int32_t stages) {
    LingShouInfo& beast = beastOf(visit, index);
    stages = std::min(stages, lastStage - beast.chanChuValue);
    if (stages < 1) throw Refusal{RET_FAIL};
    TakeAll(visit,
            {{.id = spiritGrain, .count = stages * tables.LingShouDatas[beast.cfgID].count}});
    beast.chanChuValue += stages;
    beast.baoShiValue = beast.chanChuValue * 100 / lastStage;
    TellGarden(visit, Garden, {.lingshous = {beast}});
  };
  on(BeastOp::Raise,
     [=](Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) { raise(visit, ask.index, 1); });
  on(BeastOp::RaiseFully, [=](Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
    raise(visit, ask.index, lastStage);
  });
  on(BeastOp::Harvest,
     [=, &server, &tables](Visit& visit, const TosLingShouOP& ask, TocLingShouOP& reply) {
       LingShouInfo& beast = beastOf(visit, ask.index);
       const LingShouData& kind = tables.LingShouDatas[beast.cfgID];
       const JIanZaoData& garden = LevelOf(tables, BuildingOf(visit, Beasts));
       const int64_t years = (server.now() - beast.bornTime) / secondsPerYear;
       if (years * 10'000 < int64_t{kind.chanchuTime} * garden.arrayParam.at(1))
         throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
       beast.bornTime = int32_t(server.now());
       TellGarden(visit, Garden, {.lingshous = {beast}});
       reply.items = {
           {.id = kind.rewardIDs, .count = kind.rewardNums * (100 + 5 * beast.baoShiValue) / 100}};
       visit.Give(reply.items);
     });
  on(BeastOp::Hatch, [=, &server, &tables](Visit& visit, const TosLingShouOP& ask, TocLingShouOP&) {
    LingShouYuanInfo& garden = *PalaceOf(visit.player).shouyuan;
    PackageItemInfo& nest = Find(garden.items, &PackageItemInfo::index, ask.index, RET_FAIL);
    if (std::ssize(garden.lingshous) >= LevelOf(tables, BuildingOf(visit, Beasts)).arrayParam.at(0))
      throw Refusal{RET_FAIL};
    garden.lingshous.push_back({.index = ++visit.player.lastItem,
                                .bornTime = int32_t(server.now()),
                                .cfgID = nest.configID,
                                .sex = server.dice.Draw(0, 2)});
    if (--nest.count) {
      TellGarden(visit, Garden, {.items = {nest}, .lingshous = {garden.lingshous.back()}});
      return;
    }
    TellGarden(visit, -Garden, {.items = {nest}});
    std::erase_if(garden.items,
                  [&](const PackageItemInfo& each) { return each.index == ask.index; });
    TellGarden(visit, Garden, {.lingshous = {garden.lingshous.back()}});
  });
}

// --- The patrol ---

struct Found : wire::Message {
  std::vector<SmallWorldInfo> worlds;
  int32_t lastWorld{};
  static const wire::Schema schema;
};
MESSAGE(Found, REP(1, worlds), OPT(2, lastWorld));

void AnswerPatrol(GameServer& server) {
  constexpr int32_t places = 6;
  const CsvManager& tables = server.tables;
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosXunTianJingOP::type, operation, answer);
  };
  const auto worldAt = [](Visit& visit, int32_t slot) -> SmallWorldInfo& {
    std::vector<SmallWorldInfo>& held = PalaceOf(visit.player).xuntian->infos;
    if (slot < 0 || slot >= std::ssize(held)) throw Refusal{RET_FAIL};
    return held[size_t(slot)];
  };
  on(PatrolOp::Patrol, [&](Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP& reply) {
    BuildingOf(visit, Mirror);
    Found& found = visit.player.Of<Found>();
    const bool isAgain = ask.params.empty() || ask.params[0] == 0;
    if (isAgain || found.worlds.empty()) {
      int32_t& left = PalaceOf(visit.player).xuntian->Times;
      if (isAgain && left < 1) throw Refusal{RET_FIGHT_CHALLENGETIMESLIMIT};
      if (isAgain) --left;
      std::vector<int32_t> kinds;
      for (const auto [id, world] : tables.SmallWorldDatas) kinds.push_back(id);
      found.worlds.clear();
      for (int32_t i = 0; i < places && !kinds.empty(); ++i) {
        const auto kind = kinds.begin() + server.dice.Draw(0, int32_t(kinds.size()));
        found.worlds.push_back({.dbID = ++found.lastWorld, .cfgID = *kind, .rate = 100});
        kinds.erase(kind);
      }
      found.worlds.back().flag = 1;  // somebody else was faster
      TellPatrol(visit);
    }
    reply.infos = found.worlds;
  });
  on(PatrolOp::Occupy, [&](Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP&) {
    std::vector<SmallWorldInfo>& held = PalaceOf(visit.player).xuntian->infos;
    SmallWorldInfo& world = Find(visit.player.Of<Found>().worlds, &SmallWorldInfo::dbID,
                                 ask.params.empty() ? 0 : ask.params[0], RET_FAIL);
    if (world.flag ||
        std::ssize(held) >= LevelOf(tables, BuildingOf(visit, Mirror)).arrayParam.at(0))
      throw Refusal{RET_FAIL};
    world.flag = 1;
    held.push_back(world);
    held.back().createTime = int32_t(server.now());
    TellPatrol(visit);
  });
  // Each year of exploring brings something. What lies there too long is lost.
  on(PatrolOp::Claim,
     [=, &server, &tables](Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP& reply) {
       SmallWorldInfo& world = worldAt(visit, ask.index);
       const SmallWorldData& kind = tables.SmallWorldDatas[world.cfgID];
       const int32_t explored = int32_t(server.now()) - world.createTime - world.value;
       const int32_t years = std::min(explored, kind.SumTime) / kind.chanchuTime;
       if (years < 1) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
       world.value += explored - explored % kind.chanchuTime;
       TellPatrol(visit);
       for (auto [id, count] : Counted(kind.ids, kind.nums))
         reply.items.push_back({.id = id, .count = count * years});
       visit.Give(reply.items);
     });
  on(PatrolOp::GiveUp, [=](Visit& visit, const TosXunTianJingOP& ask, TocXunTianJingOP&) {
    worldAt(visit, ask.index);
    auto& held = PalaceOf(visit.player).xuntian->infos;
    held.erase(held.begin() + ask.index);
    TellPatrol(visit);
  });
}

// --- Ruins of mansions ---

// Some are found only at the end of a story.
bool HasFound(const CsvManager& tables, const Player& player, const XianFuData& ruin) {
  constexpr int32_t ofStory = 2;
  if (std::ranges::count(PalaceOf(player).xianfu->activeids, ruin.id)) return true;
  return ruin.type == ofStory &&
         std::ranges::any_of(player.Of<Tasks>().all, [&](const TaskInfo& task) {
           const ::Task* row = tables.taskData.Find(task.taskID);
           return row && row->taskItemid == ruin.param1 && task.status == VQTASKSTATUS_REWARD;
         });
}

void AnswerRuins(GameServer& server) {
  constexpr int32_t most = 5;
  enum { Choose, Forget };
  server.On(&TosBuildingOP::type, BuildingOp::Ruin,
            [&server](Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
              BuildingOf(visit, Mansions);
              std::vector<int32_t>& held = PalaceOf(visit.player).xianfu->ids;
              const int32_t id = ask.params.size() < 2 ? 0 : ask.params[1];
              const XianFuData* row = server.tables.XianFuDatas.Find(id);
              const bool isHeld = std::ranges::count(held, id) > 0;
              if (!row || isHeld != (ask.params[0] == Forget)) throw Refusal{RET_FAIL};
              if (isHeld) {
                std::erase(held, id);
              } else {
                if (std::ssize(held) >= most || !HasFound(server.tables, visit.player, *row))
                  throw Refusal{RET_FAIL};
                if (visit.player.props->JingjieLevel < row->jingJie)
                  throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
                visit.Pay(VQPROPTYPE_DIAMOND, row->diamond);
                held.push_back(id);
              }
              TellRuins(visit);
            });
}

// --- Founding and visiting ---

struct Site {
  int32_t building;
  Cell cell;
  int32_t levels;
};

// What an immortal of some standing has built.
std::vector<BuildingInfo> Built(const CsvManager& tables, const std::vector<Site>& sites) {
  std::vector<BuildingInfo> built;
  for (const int32_t id : fixedPlaces)
    if (tables.jianzaodata.Find(id)) built.push_back({.cfgID = id});
  for (const auto& [id, cell, levels] : sites)
    if (tables.jianzaodata.Find(id + levels))
      built.push_back({.cfgID = id, .addLv = levels, .posX = cell.first, .posY = cell.second});
  return built;
}

void FurnishOwn(GameServer& server, Player& player) {
  TocUpdateDaoChangInfo& palace = PalaceOf(player);
  palace.shouyuan.Make();
  palace.xuntian = XunTianJingInfo{.Times = 1};
  palace.xianfu = XianFuInfo{.times = 5, .activeids = {1, 2, 3, 4, 5}};
  if (!palace.yindaoFlag) return;
  palace.name = "听雪";
  palace.infos = Built(server.tables, {{Mine, {24, 24}, 0}, {Mirror, {29, 22}, 1}});
  palace.jKShouQuTime = int32_t(server.now()) - 2 * 3600;
  for (const int32_t kind : {20001, 20003, 20004, 20007, 20010})
    palace.shouyuan->items.push_back(
        {.index = ++player.lastItem, .configID = kind, .count = kind == 20001 ? 3 : 1});
}

// Others have theirs as long as they are immortals.
TocUpdateDaoChangInfo Visited(GameServer& server, const Player& host) {
  const int32_t now = int32_t(server.now()), id = host.role->ActorID;
  if (host.props->JingjieLevel < firstImmortalRealm) throw Refusal{RET_FAIL};
  TocUpdateDaoChangInfo palace{
      .actorID = id, .updateType = All, .name = host.props->ActorName, .yindaoFlag = 1};
  palace.infos = Built(server.tables, {{1001, {23, 27}, id % 7},
                                       {2001, {28, 27}, id % 5},
                                       {Mine, {22, 23}, id % 4},
                                       {Mirror, {30, 23}, id % 6},
                                       {Mansions, {26, 23}, 0}});
  palace.jKShouQuTime = now - id % 9 * 1000;
  palace.shouyuan.Make();
  for (int32_t i = 0; i < 3; ++i)
    palace.shouyuan->lingshous.push_back({.index = int64_t{id} << 32 | i,
                                          .bornTime = now - (id + i) % 20 * secondsPerYear,
                                          .baoShiValue = 10 * i,
                                          .chanChuValue = i,
                                          .cfgID = 20001 + (id * 3 + i * 4) % 15});
  palace.xuntian = XunTianJingInfo{
      .infos = {{.dbID = 1, .cfgID = 1 + id % 8, .createTime = now - 5 * secondsPerYear}}};
  palace.xianfu = XianFuInfo{.ids = {1 + id % 6}};
  return palace;
}

// Whoever has passed the last thunder founds a place of his own above, and names it.
void AnswerFounding(GameServer& server) {
  constexpr int32_t ownPlace = 3;
  server.On(
      &TosDuJieDeal::type, ownPlace, [](Visit& visit, const TosDuJieDeal& ask, TocDuJieDeal&) {
        enum { Found = 1, GiveName };
        TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
        const bool isNamed = !palace.name.empty() && palace.name != nameless;
        if (ask.id == Found && visit.player.props->JingjieLevel >= firstImmortalRealm)
          palace.yindaoFlag = 1;
        else if (ask.id == GiveName && palace.yindaoFlag && !isNamed && !ask.daochangName.empty())
          palace.name = ask.daochangName;
        else
          throw Refusal{};
        TellAll(visit);
      });
  // The card opens the page for another name, and is spent with it.
  constexpr int32_t nameCard = 523, ofPlace = 1;
  const auto checkName = [](const Visit& visit) {
    const std::string& name = PalaceOf(visit.player).name;
    if (name.empty() || name == nameless) throw Refusal{RET_FAIL};
  };
  server.On(&TosUsePackageItem::configID, nameCard,
            [=](Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) { checkName(visit); });
  server.On(&TosModifyUserInfo::otherType, ofPlace,
            [=](Visit& visit, const TosModifyUserInfo& ask, TocModifyUserInfo&) {
              checkName(visit);
              if (ask.name.empty()) throw Refusal{RET_FAIL};
              visit.Take(nameCard);
              PalaceOf(visit.player).name = ask.name;
              TellAll(visit);
            });
  server.On(
      [&server](Visit& visit, const TosUpdateDaoChangInfo& ask, TocUpdateDaoChangInfo& reply) {
        const bool isOwn = ask.actorID == 0 || ask.actorID == visit.player.role->ActorID;
        reply = isOwn ? PalaceOf(visit.player) : Visited(server, visit.PlayerWith(ask.actorID));
        reply.actorID = isOwn ? 0 : ask.actorID;
        reply.updateType = All;
      });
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
  TellGarden(visit, Garden, LingShouYuanInfo{.items = {nest}});
  return true;
}

void AddPalace(const Player& player, BattleProperty& stats) {
  const auto grow = [&](int32_t building, std::initializer_list<float BattleProperty::*> values) {
    for (const auto value : values) stats.*value *= 1 + float(StandingOf(player, building)) / 100;
  };
  grow(Arena, {&BattleProperty::_atkMax, &BattleProperty::_atkMin});
  grow(Library, {&BattleProperty::_hpMax});
  grow(Smithy, {&BattleProperty::_crdt});
}

int32_t PracticeBonus(const Player& player) {
  constexpr int32_t percentPerTowerLevel = 3;
  return percentPerTowerLevel * StandingOf(player, Tower) + GainsOf(player).practice;
}

std::vector<ItemInfo> PeachesFor(const ::Task& task, const Player& player) {
  const int32_t level = StandingOf(player, Peaches);
  if (task.type != TaskType::PanTaoYuanDayTask || !level) return {};
  return {{.id = Peach::peach, .count = level}};
}

int32_t SpoilsBonus(const Visit& visit, int32_t combatPoint) {
  constexpr int32_t tower = 8, parts = 100;
  const CsvManager& tables = visit.server.tables;
  const BuildingInfo* building = FindBuilding(PalaceOf(visit.player), Immortals);
  const MapData& map = tables.mapData[tables.challengeData[tower].mapID];
  if (!building || !std::ranges::count(map.combatPointIDs, combatPoint)) return 0;
  return LevelOf(tables, *building).arrayParam.at(0) / parts;
}

bool MayEnterMansion(const Player& player, int32_t mansion) {
  const auto& held = PalaceOf(player).xianfu;
  return held && held->times > 0 && std::ranges::count(held->ids, mansion) > 0;
}

void LeaveMansion(Visit& visit) {
  int32_t& times = PalaceOf(visit.player).xianfu->times;
  times = std::max(times - 1, 0);
  TellRuins(visit);
}

void AnswerPalace(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) {
    TocUpdateDaoChangInfo& palace = PalaceOf(player);
    if (palace.name.empty()) palace.name = nameless;
    if (player.props->JingjieLevel >= firstImmortalRealm) palace.yindaoFlag = 1;
    FurnishOwn(server, player);
    const auto last = Peach::TasksOf(server.tables, TaskType::PanTaoYuanOverTask);
    if (!last.empty()) player.SetPair(Peach::LastTask, last[0]);
    for (const int32_t pair : {Peach::Task, Peach::Anger}) player.SetPair(pair, 0);
  });
  server.AtNewDay([](Player& player) {
    TocUpdateDaoChangInfo& palace = PalaceOf(player);
    if (palace.xuntian) palace.xuntian->Times = 1;
    if (palace.xianfu) palace.xianfu->times = 5;
    player.SetPair(Peach::FreeTasks, 1);
    if (player.Pair(Peach::IsDone)) player.SetPair(Peach::Task, 0);
    player.SetPair(Peach::IsDone, 0);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushPairs({Peach::LastTask, Peach::Task, Peach::Anger, Peach::FreeTasks, Peach::IsDone});
    TellAll(visit);
  });
  AnswerFounding(server);
  AnswerBuildings(server);
  Peach::Answer(server);
  AnswerBeasts(server);
  AnswerPatrol(server);
  AnswerRuins(server);
}
