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
  BossFightsLeft = Paired::worldBoss,
  ExpTradesLeft = Paired::ExpTradeXiuwe,
  CoinTradesLeft = Paired::CoinTradeXiuwe,
  BadLuck = Paired::eyunFlag,
  ChainStep = Paired::PaoHuanStep,
  ChainLength = Paired::PaoHuanStepMax,
  InImmortalWorld = Paired::XianFanMapFlag,
  World = Paired::newworldID
};
constexpr int32_t tradesADay = 12, bossFightsADay = 5;
using namespace PlaceState;
constexpr int32_t firstImmortalMap = 6206;

const CastleGuaJiInfo* FindProgress(const Player& player, int32_t place) {
  for (const CastleInfo& known : player.Of<TocUpdateCastleInfo>().infos)
    if (known.id == place) return &*known.info->guajiInfo;
  return nullptr;
}
CastleGuaJiInfo& FindOrAddProgress(Player& player, int32_t place) {
  CastleInfo& known = FindOrAdd(player.Of<TocUpdateCastleInfo>().infos, &CastleInfo::id, place);
  if (!known.info) known.info = CastleDetailsInfo{.id = place, .guajiInfo = CastleGuaJiInfo{}};
  return *known.info->guajiInfo;
}

// Returns whether a place on the map is hidden, locked (by the boss of the previous one) or open.
int32_t StateOf(const CsvManager& tables, const Player& player, int32_t id) {
  const CastleData* place = tables.castleData.Find(id);
  if (!place) return Hidden;
  const CastleData* previous = tables.castleData.Find(place->lastCastleID);
  if (!previous) return Open;
  if (StateOf(tables, player, previous->id) != Open) return Hidden;
  const bool hasBoss = previous->type == WorldMapType::GuaJiDian;
  const CastleGuaJiInfo* progress = FindProgress(player, previous->id);
  const bool isBossDefeated = progress && progress->bKillBoss;
  return !hasBoss || isBossDefeated ? Open : Locked;
}

// A player who starts later has explored the mortal world: the way to the first ruin, or all of it.
void ExploreForNewPlayer(const CsvManager& tables, Player& player, Progress progress) {
  constexpr int32_t firstRuin = 15;
  const auto explore = [&](const CastleData& place) {
    if (place.type != WorldMapType::GuaJiDian || place.worldmapID != mortalWorld) return;
    CastleGuaJiInfo& explored = FindOrAddProgress(player, place.id);
    explored.count = std::max(explored.count, place.tansuoTime);
    explored.bKillBoss = true;
  };
  if (progress == Progress::Beginner) return;
  if (progress == Progress::Middle) {
    for (const CastleData* place = tables.castleData.Find(firstRuin); place;
         place = tables.castleData.Find(place->lastCastleID))
      explore(*place);
  } else {
    for (const auto [id, place] : tables.castleData) explore(*place);
  }
}

bool IsForImmortals(const WorldMapData& world) {
  return world.xianfanFlag == 1;
}

// Sends the places of all worlds that the player can visit now.
void PushWorlds(Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  for (const auto [worldID, world] : tables.worldMapDatas) {
    // Immortals can visit all their worlds. Mortals know only the main one and their present one.
    const bool isOpenAbove = IsForImmortals(*world) && IsInImmortalWorld(visit.player);
    const bool canVisit = isOpenAbove || worldID == mortalWorld || worldID == visit.ValueOf(World);
    if (!canVisit) continue;
    TocUpdateCastleInfo push{.worldMapID = worldID};
    for (const auto [id, place] : tables.castleData)
      if (place->worldmapID == worldID) {
        const CastleDetailsInfo details = DetailsOf(tables, visit.player, id);
        push.infos.push_back({.id = id, .openFlag = details.openFlag, .info = details});
      }
    visit.Push(push);
  }
}

// Returns the map if it belongs to a place on the world map, otherwise nullptr.
const MapData* FindPlaceWith(const CsvManager& tables, int32_t mapID) {
  const MapData* map = tables.mapData.Find(mapID);
  return map && map->type == MapType::WoldPoints ? map : nullptr;
}

// At places on the world map, the server adds up how long the player stays.
void MoveTo(Visit& visit, int32_t mapID) {
  const CsvManager& tables = visit.server.tables;
  const int32_t now = int32_t(visit.server.now());
  int32_t& here = visit.player.props->MapID;
  if (const MapData* left = FindPlaceWith(tables, here)) {
    CastleGuaJiInfo& stay = FindOrAddProgress(visit.player, left->castleID);
    const int32_t since = std::exchange(stay.lastEnterTime, 0);
    if (since) stay.time += now - since;
  }
  here = mapID;
  if (const MapData* entered = FindPlaceWith(tables, here))
    FindOrAddProgress(visit.player, entered->castleID).lastEnterTime = now;
  visit.PushProps({VQPROPTYPE_MAPID});
}

// The player goes to a place on the world map, or to a map on the road that he has reached before.
void Travel(Visit& visit, const TosChangeMap& ask, TocChangeMap&) {
  const CsvManager& tables = visit.server.tables;
  if (const MapData* target = FindPlaceWith(tables, ask.mapID)) {
    const CastleData& place = tables.castleData[target->castleID];
    PayForEntry(visit, place);
    if (visit.ValueOf(World) != place.worldmapID) visit.SetValue(World, place.worldmapID);
  } else {
    const MapData* map = tables.mapData.Find(ask.mapID);
    const bool isOnRoad = map && map->type == MapType::Tavrin;
    if (!isOnRoad || map->mapID > visit.player.props->MaxMapID) throw Refusal{RET_FAIL};
  }
  MoveTo(visit, ask.mapID);
}

// The player explores a place on the map by winning fights there. Fights in dungeons don't count.
void ExploreByVictory(Visit& visit, const CombatPoint& won) {
  const MapData* here = FindPlaceWith(visit.server.tables, visit.player.props->MapID);
  if (!here) return;
  const bool isBoss = won.id == here->combatPointBossID;
  if (!isBoss && std::ranges::count(here->combatPointIDs, won.id) == 0) return;
  Explore(visit, /*fights=*/1);
  CastleGuaJiInfo& progress = FindOrAddProgress(visit.player, here->castleID);
  if (!isBoss || progress.bKillBoss) return;
  progress.bKillBoss = true;
  PushWorlds(visit);  // because the next place is open now
}

// Returns how many tasks of its chain come before this one.
int32_t TasksBefore(const CsvManager& tables, const Task& task) {
  const Task* previous = tables.taskData.Find(task.lastTaskID);
  return previous ? 1 + TasksBefore(tables, *previous) : 0;
}

// Tells how long the week's chain of tasks is, and how many come before his own (-1: he has none).
void TellWeeklyChain(Visit& visit) {
  const auto& tasks = visit.server.tables.taskData;
  int32_t length = 0, begun = 0;  // `begun`: the player's own task, and those before it
  for (const auto [id, row] : tasks)
    if (row->type == TaskType::LuckyWeekPaoHuan) ++length;
  for (const TaskInfo& task : visit.player.Of<Tasks>().all) {
    const Task* row = tasks.Find(task.taskID);
    const bool isOfChain = row && row->type == TaskType::LuckyWeekPaoHuan;
    if (isOfChain) begun += TasksBefore(visit.server.tables, *row) + 1;
  }
  const int32_t step = begun - 1;
  if (visit.ValueOf(ChainStep) != step) visit.SetValue(ChainStep, step);
  if (visit.ValueOf(ChainLength) != length) visit.SetValue(ChainLength, length);
}

// Returns what the player has chosen in a conversation. The first parameter is the other's id.
int32_t ChoiceIn(const TosCastleNpcOP& ask) {
  return ask.param32s.size() < 2 ? 0 : ask.param32s[1];
}

// Exchanges experience or coins for cultivation. Each exchange is limited to some times a day.
void BuyCultivation(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  const bool paysExp = ask.opType == PeopleOp::TradeExp;
  const Pairs counter = paysExp ? ExpTradesLeft : CoinTradesLeft;
  const int32_t tradesLeft = visit.ValueOf(counter);
  if (tradesLeft < 1) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  const int64_t price = CondensingPrice(tradesLeft, paysExp);
  if (paysExp)
    visit.PayExp(price, RET_QISHU_NOTENOUGHMAINCHAREXP);
  else
    visit.Pay(VQPROPTYPE_MONEY, price);
  visit.Gain(VQPROPTYPE_XIUWEI, condensedCultivation);
  visit.SetValue(counter, tradesLeft - 1);
}

void BuyBlood(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP& reply) {
  const bool isStone = ask.opType == PeopleOp::DrawBlood;
  visit.Pay(VQPROPTYPE_XIUWEI, bloodPrice);
  reply.items = {{.id = isStone ? Goods::bloodStone : Goods::dragonBlood, .count = 1}};
  visit.Give(reply.items);
}

// Somebody on the map collects rare equipment that hasn't been improved.
void TakeRarePiece(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  const RareGear* wanted = RareGearOf(ChoiceIn(ask));
  if (!wanted) throw Refusal{RET_FAIL};
  const auto& bag = visit.player.bags->Equips;
  const auto given = std::ranges::find_if(bag, [&](const EquipInfo& piece) {
    return piece.configID == wanted->piece && IsPlain(piece);
  });
  if (given == bag.end()) throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
  visit.TakeFrom(given->index);
  visit.Gain(VQPROPTYPE_GONGXIAN, wanted->contributions);
  visit.Give(wanted->items);
}

// Takes the player up to the immortal world, or back down to the mortal one.
void ChangeRealm(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  const bool isUp = ChoiceIn(ask) == PeopleOp::Upwards;
  // This makes him an immortal if he has just survived the last tribulation of mortals.
  if (isUp) AscendIfReady(visit);
  const bool isThereAlready = isUp == IsInImmortalWorld(visit.player);
  if (isThereAlready || (isUp && !IsImmortal(visit.player))) throw Refusal{RET_FAIL};
  visit.SetValue(InImmortalWorld, isUp ? 1 : 0);
  visit.SetValue(World, isUp ? firstImmortalWorld : mortalWorld);
  // In the mortal world, he arrives at the farthest map that he has reached.
  MoveTo(visit, isUp ? firstImmortalMap : visit.player.props->MaxMapID);
  PushWorlds(visit);
}

// Shows the player another world on his map.
void ChangeWorld(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  const WorldMapData* world = visit.server.tables.worldMapDatas.Find(ChoiceIn(ask));
  if (!world || (IsForImmortals(*world) && !IsInImmortalWorld(visit.player)))
    throw Refusal{RET_FAIL};
  visit.SetValue(World, world->id);
  PushWorlds(visit);
}

// Registers all that the server does about people on the map.
void AnswerPeople(GameServer& server) {
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosCastleNpcOP::opType, operation, answer);
  };
  on(PeopleOp::TradeExp, BuyCultivation);
  on(PeopleOp::TradeCoins, BuyCultivation);
  on(PeopleOp::DrawBlood, BuyBlood);
  on(PeopleOp::DrawDragonBlood, BuyBlood);
  on(PeopleOp::TakeRarePiece, TakeRarePiece);
  // This switches the player's bad luck on, or off again.
  on(PeopleOp::BringBadLuck, [](Visit& visit, const TosCastleNpcOP&, TocCastleNpcOP&) {
    visit.SetValue(BadLuck, HasBadLuck(visit.player) ? 0 : 1);
  });
  on(PeopleOp::ChangeRealm, ChangeRealm);
  on(PeopleOp::ChangeWorld, ChangeWorld);
}

}  // namespace

CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player, int32_t castle) {
  CastleDetailsInfo details{.id = castle, .openFlag = StateOf(tables, player, castle)};
  if (const CastleGuaJiInfo* progress = FindProgress(player, castle)) details.guajiInfo = *progress;
  if (const CastleYiJiInfo* explored = ExplorationOf(player, castle)) details.yiJiInfo = *explored;
  return details;
}

void CheckPlace(const Visit& visit, const CastleData& place) {
  if (StateOf(visit.server.tables, visit.player, place.id) != Open)
    throw Refusal{RET_FIGHT_MASTPASSPREMONSTER};
  const int32_t realm = visit.player.props->JingjieLevel;
  const bool isTooHigh = place.maxJingJieLv > 0 && realm > place.maxJingJieLv;
  if (realm < place.jingjieLv || isTooHigh) throw Refusal{beyondHisReach};
}

void PayForEntry(Visit& visit, const CastleData& place) {
  CheckPlace(visit, place);
  for (const auto& [item, count] : Counted(place.ids, place.nums)) visit.Take(item, count);
}

bool IsInImmortalWorld(const Player& player) {
  return player.ValueOf(InImmortalWorld) == 1;
}
bool HasBadLuck(const Player& player) {
  return player.ValueOf(BadLuck) == 1;
}

// Refuses if the player can't fight the map's boss now. Returns whether this uses up an attempt.
bool CheckChallenge(const Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  const MapData* here = FindPlaceWith(tables, visit.player.props->MapID);
  if (!here) return false;  // only the bosses of places on the world map use up attempts
  const CastleGuaJiInfo* progress = FindProgress(visit.player, here->castleID);
  const int32_t fightsNeeded = tables.castleData[here->castleID].tansuoTime;
  if (!progress || progress->count < fightsNeeded) throw Refusal{RET_FIGHT_MASTPASSPREMONSTER};
  if (visit.ValueOf(BossFightsLeft) < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
  return true;
}

void SpendChallenge(Visit& visit) {
  visit.AddToValue(BossFightsLeft, -1);
}

// Adds to the fights won at the player's present place. After enough, he can challenge its boss.
void Explore(Visit& visit, int32_t fights) {
  const MapData* here = FindPlaceWith(visit.server.tables, visit.player.props->MapID);
  if (!here) return;
  const int32_t place = here->castleID;
  FindOrAddProgress(visit.player, place).count += fights;
  visit.Push(TocGetCastleDetailInfo{.id = place,
                                    .info = DetailsOf(visit.server.tables, visit.player, place)});
}

// Registers all that the server does about the world map.
void AnswerWorldMap(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    ExploreForNewPlayer(server.tables, player, progress);
    player.SetValue(World, mortalWorld);
    player.SetValue(InImmortalWorld, 0);
  });
  server.AtNewDay([](Player& player) {
    player.SetValue(ExpTradesLeft, tradesADay);
    player.SetValue(CoinTradesLeft, tradesADay);
    player.SetValue(BossFightsLeft, bossFightsADay);
  });
  server.AtLogin(PushWorlds);
  server.AtLogin(TellWeeklyChain);
  server.AtLogin([](Visit& visit) {  // bad luck ends when the player leaves
    if (HasBadLuck(visit.player)) visit.SetValue(BadLuck, 0);
  });
  server.AfterAnswers(TellWeeklyChain);  // because any request may have finished a task
  server.AtVictory(ExploreByVictory);
  server.On(Travel);
  server.On([](Visit& visit, const TosGetCastleDetailInfo& ask, TocGetCastleDetailInfo& reply) {
    if (!visit.server.tables.castleData.Find(ask.id)) throw Refusal{RET_FAIL};
    reply.info = DetailsOf(visit.server.tables, visit.player, ask.id);
  });
  server.On([](Visit& visit, const TosUpdateCastleInfo&) { PushWorlds(visit); });
  AnswerPeople(server);
}
