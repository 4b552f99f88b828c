#include "sandbox/map/castles.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "protocol/castle.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "protocol/welfare.h"
#include "rules/blood.h"
#include "rules/condensing.h"
#include "rules/goods.h"
#include "rules/rarepieces.h"
#include "rules/worlds.h"
#include "sandbox/GameServer.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/pairs.h"
#include "sandbox/palace/palace.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/realm/tribulation.h"
#include "sandbox/teams/teams.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  BossTimes = Paired::worldBoss,
  ExpTrades = Paired::ExpTradeXiuwe,
  CoinTrades = Paired::CoinTradeXiuwe,
  BadLuck = Paired::eyunFlag,
  RingStep = Paired::PaoHuanStep,
  RingLength = Paired::PaoHuanStepMax,
  Realm = Paired::XianFanMapFlag,
  World = Paired::newworldID
};
using namespace PlaceState;
constexpr int32_t immortalWorld = 2;

const CastleGuaJiInfo* ProgressAt(const Player& player, int32_t castle) {
  for (const CastleInfo& known : player.Of<TocUpdateCastleInfo>().infos)
    if (known.id == castle) return &*known.info->guajiInfo;
  return nullptr;
}
CastleGuaJiInfo& KeepProgressAt(const Player& player, int32_t castle) {
  std::vector<CastleInfo>& places = player.Of<TocUpdateCastleInfo>().infos;
  for (CastleInfo& known : places)
    if (known.id == castle) return *known.info->guajiInfo;
  places.push_back(
      {.id = castle, .info = CastleDetailsInfo{.id = castle, .guajiInfo = CastleGuaJiInfo{}}});
  return *places.back().info->guajiInfo;
}

void Explore(Visit& visit, const CastleData& place, int32_t fights) {
  KeepProgressAt(visit.player, place.id).count += fights;
  visit.Push(TocGetCastleDetailInfo{
      .id = place.id, .info = DetailsOf(visit.server.tables, visit.player, place.id)});
}

// Returns whether a place on the map is hidden, locked or open. A place opens when the player has
// defeated the boss of the previous place.
int32_t FlagOf(const CsvManager& tables, const Player& player, int32_t castle) {
  const CastleData* row = tables.castleData.Find(castle);
  if (!row) return Hidden;
  const CastleData* last = tables.castleData.Find(row->lastCastleID);
  if (!last) return Open;
  if (FlagOf(tables, player, last->id) != Open) return Hidden;
  const CastleGuaJiInfo* progress = ProgressAt(player, last->id);
  const bool hasBoss = last->type == WorldMapType::GuaJiDian;
  return !hasBoss || (progress && progress->bKillBoss) ? Open : Locked;
}

// Some test accounts start in the middle or at the end of the game. For them, this function marks
// the earlier places on the map as explored.
void FinishPlaces(const CsvManager& tables, const Player& player, Progress progress) {
  constexpr int32_t firstRuin = 15;
  const auto finish = [&](const CastleData& place) {
    if (place.type != WorldMapType::GuaJiDian || place.worldmapID != mortalWorld) return;
    CastleGuaJiInfo& done = KeepProgressAt(player, place.id);
    done.count = std::max(done.count, place.tansuoTime);
    done.bKillBoss = true;
  };
  if (progress == Progress::Beginner) return;
  if (progress == Progress::Middle) {
    for (const CastleData* place = tables.castleData.Find(firstRuin); place;
         place = tables.castleData.Find(place->lastCastleID))
      finish(*place);
    return;
  }
  for (const auto [id, place] : tables.castleData) finish(*place);
}

// Sends the places of all worlds that the player can visit now.
void PushWorlds(Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  for (const auto [world, map] : tables.worldMapDatas) {
    if (world != mortalWorld && world != visit.Pair(World) &&
        !(map->xianfanFlag == 1 && IsAbove(visit.player)))
      continue;
    TocUpdateCastleInfo push{.worldMapID = world};
    for (const auto [id, row] : tables.castleData)
      if (row->worldmapID == world) {
        const CastleDetailsInfo details = DetailsOf(tables, visit.player, id);
        push.infos.push_back({.id = id, .openFlag = details.openFlag, .info = details});
      }
    visit.Push(push);
  }
}

const MapData* PlaceOf(const CsvManager& tables, int32_t mapID) {
  const MapData* map = tables.mapData.Find(mapID);
  return map && map->type == MapType::WoldPoints ? map : nullptr;
}

void MoveTo(Visit& visit, int32_t mapID) {
  const CsvManager& tables = visit.server.tables;
  const int32_t now = int32_t(visit.server.now());
  int32_t& here = visit.player.props->MapID;
  if (const MapData* left = PlaceOf(tables, here)) {
    CastleGuaJiInfo& progress = KeepProgressAt(visit.player, left->castleID);
    if (progress.lastEnterTime) progress.time += now - std::exchange(progress.lastEnterTime, 0);
  }
  here = mapID;
  if (const MapData* entered = PlaceOf(tables, here))
    KeepProgressAt(visit.player, entered->castleID).lastEnterTime = now;
  visit.PushProps({VQPROPTYPE_MAPID});
}

void AnswerJourneys(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.On([&tables](Visit& visit, const TosChangeMap& ask, TocChangeMap&) {
    const MapData* map = tables.mapData.Find(ask.mapID);
    const MapData* place = PlaceOf(tables, ask.mapID);
    const bool isOnRoad = map && map->type == MapType::Tavrin;
    if (isOnRoad ? map->mapID > visit.player.props->MaxMapID : !place) throw Refusal{RET_FAIL};
    if (place) {
      const CastleData& row = tables.castleData[place->castleID];
      CheckPlace(visit, row);
      for (auto [item, count] : Counted(row.ids, row.nums)) visit.Take(item, count);
      if (visit.Pair(World) != row.worldmapID) visit.SetPair(World, row.worldmapID);
    }
    MoveTo(visit, ask.mapID);
  });
  server.AtVictory([&tables](Visit& visit, const CombatPoint& point) {
    const MapData* map = PlaceOf(tables, visit.player.props->MapID);
    if (!map) return;
    // The player explores a place on the map by winning fights there. Fights in dungeons don't
    // count.
    if (point.id != map->combatPointBossID &&
        std::ranges::count(map->combatPointIDs, point.id) == 0)
      return;
    Explore(visit, tables.castleData[map->castleID], 1);
    CastleGuaJiInfo& progress = KeepProgressAt(visit.player, map->castleID);
    if (point.id != map->combatPointBossID || progress.bKillBoss) return;
    progress.bKillBoss = true;
    PushWorlds(visit);
  });
  server.On(
      [&tables](Visit& visit, const TosGetCastleDetailInfo& ask, TocGetCastleDetailInfo& reply) {
        if (!tables.castleData.Find(ask.id)) throw Refusal{RET_FAIL};
        reply.info = DetailsOf(tables, visit.player, ask.id);
      });
  server.On([](Visit& visit, const TosUpdateCastleInfo&) { PushWorlds(visit); });
}

// Tells the client how far the player is in the week's chain of tasks.
void TellRing(Visit& visit) {
  const auto& tasks = visit.server.tables.taskData;
  int32_t step = -1, length = 0;
  for (const auto [id, row] : tasks) length += row->type == TaskType::LuckyWeekPaoHuan;
  for (const TaskInfo& task : visit.player.Of<Tasks>().all) {
    const Task* row = tasks.Find(task.taskID);
    if (!row || row->type != TaskType::LuckyWeekPaoHuan) continue;
    for (; row; row = tasks.Find(row->lastTaskID)) ++step;
  }
  for (const auto& [pair, value] : {std::pair{RingStep, step}, {RingLength, length}})
    if (visit.Pair(pair) != value) visit.SetPair(pair, value);
}

// The player can buy cultivation points a few times a day. `visit.Pair(pair)` is how many purchases
// he has left today, and `pay` takes the price from him.
void Trade(Visit& visit, int32_t pair, const std::function<void(int64_t price)>& pay) {
  const int32_t left = visit.Pair(pair);
  if (left < 1) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  pay(CondensingPrice(left, pair == ExpTrades));
  visit.Gain(VQPROPTYPE_XIUWEI, condensedCultivation);
  visit.SetPair(pair, left - 1);
}

void TakeRarePiece(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  const RareGear* rare = RareGearOf(ask.param32s.size() < 2 ? 0 : ask.param32s[1]);
  if (!rare) throw Refusal{RET_FAIL};
  const auto& bag = visit.player.bags->Equips;
  const auto given = std::ranges::find_if(
      bag, [&](const EquipInfo& piece) { return piece.configID == rare->piece && IsPlain(piece); });
  if (given == bag.end()) throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
  visit.TakeFrom(given->index);
  visit.Gain(VQPROPTYPE_GONGXIAN, rare->contributions);
  visit.Give(rare->items);
}

void ChangeRealm(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  const bool isUp = ask.param32s.size() > 1 && ask.param32s[1] == PeopleOp::Upwards;
  if (isUp) Ascend(visit);
  if (isUp == (visit.Pair(Realm) == 1) || (isUp && !IsImmortal(visit.player)))
    throw Refusal{RET_FAIL};
  visit.SetPair(Realm, isUp ? 1 : 0);
  visit.SetPair(World, isUp ? immortalWorld : mortalWorld);
  int32_t camp = visit.player.props->MaxMapID;
  if (isUp)
    for (const auto [id, row] : visit.server.tables.castleData)
      if (row->worldmapID == immortalWorld && row->type == WorldMapType::GuaJiDian) {
        camp = row->mapID;
        break;
      }
  MoveTo(visit, camp);
  PushWorlds(visit);
}

void ChangeWorld(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  const WorldMapData* world =
      ask.param32s.size() > 1 ? visit.server.tables.worldMapDatas.Find(ask.param32s[1]) : nullptr;
  if (!world || (world->xianfanFlag == 1 && visit.Pair(Realm) != 1)) throw Refusal{RET_FAIL};
  visit.SetPair(World, world->id);
  PushWorlds(visit);
}

// Registers what people on the map can do for the player, such as trading.
void AnswerPeople(GameServer& server) {
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosCastleNpcOP::opType, operation, answer);
  };
  on(PeopleOp::TradeExp, [](Visit& visit, const TosCastleNpcOP&, TocCastleNpcOP&) {
    Trade(visit, ExpTrades, [&](int64_t price) {
      CharTotalData& hero = visit.Character(1);
      if (hero.mainData->exp < price) throw Refusal{RET_QISHU_NOTENOUGHMAINCHAREXP};
      hero.mainData->exp -= price;
      visit.PushExp(hero);
    });
  });
  on(PeopleOp::TradeCoins, [](Visit& visit, const TosCastleNpcOP&, TocCastleNpcOP&) {
    Trade(visit, CoinTrades, [&](int64_t price) { visit.Pay(VQPROPTYPE_MONEY, price); });
  });
  const auto give = [](Visit& visit, TocCastleNpcOP& reply, std::vector<ItemInfo> items) {
    visit.Give(items);
    reply.items = std::move(items);
  };
  on(PeopleOp::DrawBlood, [=](Visit& visit, const TosCastleNpcOP&, TocCastleNpcOP& reply) {
    visit.Pay(VQPROPTYPE_XIUWEI, bloodPrice);
    give(visit, reply, {{.id = Goods::bloodStone, .count = 1}});
  });
  on(PeopleOp::TakeRarePiece, TakeRarePiece);
  on(PeopleOp::BringBadLuck, [](Visit& visit, const TosCastleNpcOP&, TocCastleNpcOP&) {
    visit.SetPair(BadLuck, visit.Pair(BadLuck) ? 0 : 1);
  });
  on(PeopleOp::DrawDragonBlood, [=](Visit& visit, const TosCastleNpcOP&, TocCastleNpcOP& reply) {
    visit.Pay(VQPROPTYPE_XIUWEI, bloodPrice);
    give(visit, reply, {{.id = Goods::dragonBlood, .count = 1}});
  });
  on(PeopleOp::ChangeRealm, ChangeRealm);
  on(PeopleOp::ChangeWorld, ChangeWorld);
}

}  // namespace

CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player, int32_t castle) {
  CastleDetailsInfo details{.id = castle, .openFlag = FlagOf(tables, player, castle)};
  if (const CastleGuaJiInfo* progress = ProgressAt(player, castle)) details.guajiInfo = *progress;
  if (const CastleYiJiInfo* explored = ExplorationOf(player, castle)) details.yiJiInfo = *explored;
  return details;
}

void CheckPlace(const Visit& visit, const CastleData& place) {
  const int32_t realm = visit.player.props->JingjieLevel;
  if (FlagOf(visit.server.tables, visit.player, place.id) != Open)
    throw Refusal{RET_FIGHT_MASTPASSPREMONSTER};
  if (realm < place.jingjieLv || (place.maxJingJieLv > 0 && realm > place.maxJingJieLv))
    throw Refusal{beyondHisReach};
}

bool IsAbove(const Player& player) {
  return player.Pair(Realm) == 1;
}

bool HasBadLuck(const Player& player) {
  return player.Pair(BadLuck) == 1;
}

bool CheckChallenge(const Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  const MapData* map = PlaceOf(tables, visit.player.props->MapID);
  if (!map) return false;
  const CastleGuaJiInfo* progress = ProgressAt(visit.player, map->castleID);
  if (!progress || progress->count < tables.castleData[map->castleID].tansuoTime)
    throw Refusal{RET_FIGHT_MASTPASSPREMONSTER};
  if (visit.Pair(BossTimes) < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
  return true;
}

void SpendChallenge(Visit& visit) {
  visit.AddToPair(BossTimes, -1);
}

void Explore(Visit& visit, int32_t fights) {
  const CsvManager& tables = visit.server.tables;
  if (const MapData* map = PlaceOf(tables, visit.player.props->MapID))
    Explore(visit, tables.castleData[map->castleID], fights);
}

void AnswerWorldMap(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    FinishPlaces(server.tables, player, progress);
    player.SetPair(World, mortalWorld);
    player.SetPair(Realm, 0);
  });
  server.AtNewDay([](Player& player) {
    player.SetPair(ExpTrades, 12);
    player.SetPair(CoinTrades, 12);
    player.SetPair(BossTimes, 5);
  });
  server.AtLogin(PushWorlds);
  server.AtLogin(TellRing);
  server.AtLogin([](Visit& visit) {  // bad luck ends when the player leaves
    if (visit.Pair(BadLuck)) visit.SetPair(BadLuck, 0);
  });
  server.AfterAnswers(TellRing);
  AnswerJourneys(server);
  AnswerPeople(server);
}
