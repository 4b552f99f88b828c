#include "rules/towers.h"

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "rules/goods.h"
#include "sandbox/attempts.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/dungeons/sweeps.h"
#include "sandbox/pairs.h"
#include "sandbox/rankings.h"
#include "sandbox/sect/sects.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t resetsForImmortals = Paired::xiantiaozhanBuy;
constexpr ItemInfo stonesForFirstVictory{.id = Goods::spiritStone, .count = 5};

// How high the player has climbed in each tower, and which floor comes next.
struct Towers : wire::Message {
  std::vector<ChallengeInstance> all;
  int32_t week{};               // the week in which his floors are counted
  std::vector<int32_t> bought;  // a tower's id for each bought reset that he may still have
  static const wire::Schema schema;
};
MESSAGE(Towers, REP(1, all), OPT(2, week), REP(3, bought));

ChallengeInstance& FindOrAddState(const Player& player, int32_t tower) {
  std::vector<ChallengeInstance>& all = player.Of<Towers>().all;
  for (ChallengeInstance& each : all)
    if (each.fubenID == tower) return each;
  return all.emplace_back(
      ChallengeInstance{.fubenID = tower, .curfloor = 1, .resetTimes = freeTowerResets});
}

const ChallengeData& TowerWith(const CsvManager& tables, int32_t id) {
  if (const ChallengeData* tower = tables.challengeData.Find(id)) return *tower;
  throw Refusal{RET_FAIL};
}

// Returns the fights on the floors of this tower.
const std::vector<int32_t>& FloorsOf(const CsvManager& tables, const ChallengeData& tower) {
  const MapData* map = tables.mapData.Find(tower.mapID);
  if (!map || map->combatPointIDs.empty()) throw Refusal{RET_FAIL};
  return map->combatPointIDs;
}

int32_t TopOf(const ChallengeData& tower, const std::vector<int32_t>& floors) {
  return std::min(tower.floorMax, int32_t(floors.size()));
}

// The towers with a ranking. In messages, a ranking is named by two numbers: its type and its root.
struct RankedTower {
  CmdRankType type;
  int32_t root = 0, id = TowerOfRanking(type, root);
};
constexpr RankedTower rankedTowers[] = {{VQRANKTYPE_CHALLENGE1},
                                        {VQRANKTYPE_CHALLENGE2},
                                        {VQRANKTYPE_CHALLENGE3},
                                        {VQRANKTYPE_CHALLENGE4},
                                        {VQRANKTYPE_CHALLENGE5},
                                        {VQRANKTYPE_CHALLENGE6},
                                        {VQRANKTYPE_CHALLENGE7, /*root=*/1}};

struct Place {
  const Player* player;
  int32_t floors;
};

int32_t DaysOfThisWeek(const Player& player) {
  int32_t days = 1;
  while (GameServer::WeekOf(player.today - days) == GameServer::WeekOf(player.today)) ++days;
  return days;
}

// Ranks the players by how many floors of a tower they have climbed in the first `days` of a week.
// Computer-controlled players climb a floor a day for each level that they are above the tower's.
std::vector<Place> Ranking(GameServer& server, const Player& visitor, int32_t tower, int32_t days) {
  const int32_t levelOfTower = 12 * tower;  // each tower is harder than the one before it
  std::vector<Place> places;
  const int32_t own = FindOrAddState(visitor, tower).weekTotalFloor;
  if (own > 0) places.push_back({&visitor, own});
  const ChallengeData* row = server.tables.challengeData.Find(tower);
  for (const Player& other : server.Others()) {
    const int32_t floorsADay = LevelOf(other) - levelOfTower;
    if (row && floorsADay > 0)
      places.push_back({&other, std::min(floorsADay, row->floorMax) * days});
  }
  std::ranges::stable_sort(places, std::greater(), &Place::floors);
  return places;
}

// Returns the player's place in a ranking, or 0 if he has none.
int32_t PlaceOf(const std::vector<Place>& places, const Player& player) {
  const auto own = std::ranges::find(places, &player, &Place::player);
  return own == places.end() ? 0 : int32_t(own - places.begin()) + 1;
}

// Returns the leader and the visitor's place in each ranking, or only in that of `onlyTower`.
std::vector<ChallengeInstanceOtherRankInfo> Leaders(GameServer& server, const Player& visitor,
                                                    int32_t onlyTower = 0) {
  std::vector<ChallengeInstanceOtherRankInfo> leaders;
  for (const RankedTower& tower : rankedTowers) {
    if (onlyTower && tower.id != onlyTower) continue;
    const std::vector<Place> places = Ranking(server, visitor, tower.id, DaysOfThisWeek(visitor));
    leaders.push_back({.type = tower.type,
                       .firstName = places.empty() ? "" : places[0].player->props->ActorName,
                       .myRankNum = PlaceOf(places, visitor),
                       .rootRankType = tower.root});
  }
  return leaders;
}

// Begins a new week in the towers, and mails the player his rewards for the week in which he last
// played. His floors are still those of that week, so it is ranked now, with all of its seven days.
void BeginWeek(Visit& visit) {
  Towers& own = visit.player.Of<Towers>();
  if (AdvanceWeek(visit.player, own.week) == 0) return;  // no week has ended
  std::vector<RankedPlace> won;
  for (const RankedTower& tower : rankedTowers) {
    const auto places = Ranking(visit.server, visit.player, tower.id, /*days=*/7);
    if (const int32_t place = PlaceOf(places, visit.player))
      won.push_back({visit.server.tables.challengeData[tower.id].name, tower.type, place});
  }
  SendRankRewards(visit, "挑战排行奖励", won);
  for (ChallengeInstance& state : own.all) state.weekTotalFloor = 0;
}

void TellTower(Visit& visit, const ChallengeInstance& state) {
  visit.Push(
      TocActorChallengeInstanceData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                    .infos = {state},
                                    .ranks = Leaders(visit.server, visit.player, state.fubenID)});
}

// Counts the floors that the player has climbed, for the ranking and for tasks.
void CountFloors(Visit& visit, ChallengeInstance& state, int32_t floors) {
  state.weekTotalFloor += floors;
  visit.Count(TaskManner::Tiaozhan, floors);
  visit.Count(TaskManner::LeiJiTongGuanTiaoZhanCengShu, floors, state.fubenID);
}

// Refuses if the player's level or realm is too low for this tower.
void CheckReach(const Player& player, const ChallengeData& tower) {
  const bool isOfHome = tower.id <= homeTowers;
  if ((isOfHome && LevelOf(player) < levelsOfHomeTowers[tower.id - 1]) ||
      (tower.id == towerOfImmortals && player.props->JingjieLevel < tower.jingjieLv))
    throw Refusal{RET_FIGHT_LEVELLIMIT};
}

// Gives the player the prize for his first victory in this fight.
TocFightReward RewardFirstVictory(Visit& visit, const CombatPoint& fight) {
  TocFightReward prize = GivePrize(visit, fight);
  visit.Give({stonesForFirstVictory});
  prize.itemRewards.push_back(stonesForFirstVictory);
  return prize;
}

// Rewards the player for a victory on his present floor, and takes him to the next one. Once he has
// won on the top floor, he can never fight there again. So when he climbs the tower once more, the
// floor below it counts for both. With 50 floors, floor 49 then also brings what 50 would.
void WinFloor(Visit& visit, const ChallengeData& tower, const std::vector<int32_t>& floors,
              TocFightFuBen& reply) {
  ChallengeInstance& state = FindOrAddState(visit.player, tower.id);
  const int32_t floor = state.curfloor, top = TopOf(tower, floors);
  const auto fightOn = [&](int32_t number) -> const CombatPoint& {
    return visit.server.tables.combatPoint[floors[size_t(number) - 1]];
  };
  const bool countsForTop = floor == top - 1 && state.maxfloor >= top;
  TocFightReward& won =
      reply.fightRewards.emplace_back(visit.server.RewardVictory(visit, fightOn(floor)));
  if (countsForTop) AddPay(won, visit.server.RewardVictory(visit, fightOn(top)));
  if (floor > state.maxfloor) reply.paramRewards = RewardFirstVictory(visit, fightOn(floor));
  state.maxfloor = std::max(state.maxfloor, floor);
  state.curfloor = std::min(floor + 1, top);  // there is no floor above the top one
  CountFloors(visit, state, countsForTop ? 2 : 1);
  visit.Count(TaskManner::ChallengeServerDataFloorClear, state.maxfloor, tower.id);
  TellTower(visit, state);
}

// The player fights on his present floor of a tower.
void FightOnFloor(Visit& visit, const TosFightFuBen& ask, TocFightFuBen& reply) {
  const CsvManager& tables = visit.server.tables;
  const ChallengeData& tower = TowerWith(tables, ask.fubenid);
  const std::vector<int32_t>& floors = FloorsOf(tables, tower);
  CheckReach(visit.player, tower);
  const ChallengeInstance& state = FindOrAddState(visit.player, tower.id);
  const int32_t floor = state.curfloor, top = TopOf(tower, floors);
  // After a victory on the top floor, he stays there. He must reset the tower before he can fight.
  if (floor >= top && state.maxfloor >= top) throw Refusal{RET_INSTANCE_FLOORMAXLIMIT};
  const CombatPoint& point = tables.combatPoint[floors[size_t(floor) - 1]];
  reply.fightInfos = {visit.server.Fight(visit.player, point)};
  reply.indexs = {floor};
  if (reply.fightInfos[0].IsSuccess) {
    reply.failIndex = -1;
    WinFloor(visit, tower, floors, reply);
  } else {
    reply.failIndex = floor;
    // The client expects a reward for each fight. After a defeat, it is empty.
    reply.fightRewards = {TocFightReward{.MapID = tower.mapID}};
  }
}

// Takes the player to the highest floor that he has ever won, and rewards him for those below it.
// On that floor he can fight again himself. On the tower's top he can't, so it is rewarded, too.
void SweepTower(Visit& visit, const TosFightSaoDangFuBen& ask, TocFightSaoDangFuBen& reply) {
  const ChallengeData& tower = TowerWith(visit.server.tables, ask.fubenid);
  const std::vector<int32_t>& floors = FloorsOf(visit.server.tables, tower);
  if (MayNotSkipFights(visit, ask.fubenid)) throw Refusal{RET_MENPAI_CANNOTOP};
  ChallengeInstance& state = FindOrAddState(visit.player, ask.fubenid);
  const int32_t present = state.curfloor, highestWon = state.maxfloor;  // counted from 1
  if (present >= highestWon) throw Refusal{RET_OTHER2_SAODANGMAXFLOOR};
  const bool isTop = highestWon >= TopOf(tower, floors);
  const int32_t lastRewarded = isTop ? highestWon : highestWon - 1;
  Sweep(visit.server, visit, {floors.begin() + present - 1, floors.begin() + lastRewarded}, reply);
  state.curfloor = highestWon;
  CountFloors(visit, state, lastRewarded - present + 1);
  TellTower(visit, state);
}

// Takes the player back to the first floor, so that he can climb the tower again.
void Reset(Visit& visit, const TosTiaoZhanFuBenChongZhi& ask, TocTiaoZhanFuBenChongZhi&) {
  ChallengeInstance& state = FindOrAddState(visit.player, ask.fubenid);
  if (state.resetTimes < 1) throw Refusal{RET_OTHER2_NOTENOUGHCHONGZHITIMES};
  --state.resetTimes;
  state.curfloor = 1;
  TellTower(visit, state);
}

// The player buys a reset of a tower. His VIP level limits how many he can buy a day. Those for the
// towers of immortals are counted separately.
void BuyReset(Visit& visit, const TosBuyTiaoZhanChongZhiTimes& ask, TocBuyTiaoZhanChongZhiTimes&) {
  const bool isOfImmortals = HasOwnResets(ask.fubenid);
  ActorProps& props = *visit.player.props;
  const VipData* vip = visit.server.tables.vipData.Find(props.VipLevel);
  const int32_t bought = isOfImmortals ? visit.ValueOf(resetsForImmortals) : props.TiaozhanBuyTimes;
  ChallengeInstance& state = FindOrAddState(visit.player, ask.fubenid);
  if (state.resetTimes > 0) throw Refusal{RET_OTHER2_HAVECHONGZHITIMES};
  if (!vip || bought >= vip->tiaozhanTimes) throw Refusal{RET_OTHER2_TIAOZHANBUYTIMESVIPLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, towerResetPrice);
  if (isOfImmortals) {
    visit.SetValue(resetsForImmortals, bought + 1);
  } else {
    ++props.TiaozhanBuyTimes;
    visit.PushProps({VQPROPTYPE_TIAOZHANBUYTIMES});
  }
  ++state.resetTimes;
  // On a new day, only free resets expire. So RenewResets must know which ones are bought.
  visit.player.Of<Towers>().bought.push_back(ask.fubenid);
  TellTower(visit, state);
}

void ShowTowerRanking(Visit& visit, const TosGetRankInfo& ask, TocGetRankInfo& reply) {
  const int32_t tower = TowerOfRanking(ask.type, ask.rankRootType);
  for (const Place& place :
       Ranking(visit.server, visit.player, tower, DaysOfThisWeek(visit.player))) {
    reply.viewInfos.push_back(About<RankViewInfo>(*place.player));
    reply.rankDatas.push_back({.rankIndex = int32_t(reply.viewInfos.size()),
                               .actorID = place.player->role->ActorID,
                               .data = place.floors});
  }
}

// Each day, the player gets a free reset for each tower. He keeps bought ones that he hasn't used.
void RenewResets(Player& player) {
  Towers& own = player.Of<Towers>();
  const std::vector<int32_t> allBought = std::exchange(own.bought, {});
  for (ChallengeInstance& state : own.all) {
    int32_t bought = int32_t(std::ranges::count(allBought, state.fubenID));
    // Afterwards, `bought` are those that he hasn't used.
    FillUp(state.resetTimes, freeTowerResets, bought);
    own.bought.insert(own.bought.end(), size_t(bought), state.fubenID);
  }
  player.props->TiaozhanBuyTimes = 0;  // he can buy resets again
  player.SetValue(resetsForImmortals, 0);
}

// Sends the player how many resets he has bought today, and his progress and ranks in all towers.
void TellTowers(Visit& visit) {
  visit.PushProps({VQPROPTYPE_TIAOZHANBUYTIMES});
  visit.PushValues({resetsForImmortals});
  // Adds the towers that he has never entered, because the client needs them all.
  for (const auto [id, tower] : visit.server.tables.challengeData) FindOrAddState(visit.player, id);
  visit.Push(TocActorChallengeInstanceData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                           .infos = visit.player.Of<Towers>().all,
                                           .ranks = Leaders(visit.server, visit.player)});
}

}  // namespace

int32_t HighestFloor(const Player& player, int32_t tower) {
  return FindOrAddState(player, tower).maxfloor;
}

// Registers all that the server does about towers.
void AnswerTowers(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    // Some test accounts start near the end of the game, and have climbed these towers before.
    if (progress < Progress::End) return;
    for (int32_t id = 1; id <= homeTowers; ++id)
      FindOrAddState(player, id).maxfloor = server.tables.challengeData[id].floorMax / 2;
  });
  server.AtNewDay(RenewResets);
  server.AtLogin(BeginWeek);
  server.AtLogin(TellTowers);
  server.On(&TosFightFuBen::fubenType, VQINSTANCETYPE_CHALLENGE, FightOnFloor);
  server.On(&TosFightSaoDangFuBen::fubenType, VQINSTANCETYPE_CHALLENGE, SweepTower);
  server.On(Reset);
  server.On(BuyReset);
  const auto isOfTowers = [](const TosGetRankInfo& ask) {
    return ask.type >= VQRANKTYPE_CHALLENGE1 && ask.type <= VQRANKTYPE_CHALLENGE7;
  };
  server.On(isOfTowers, ShowTowerRanking);
}
