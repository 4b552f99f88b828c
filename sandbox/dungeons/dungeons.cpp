#include "sandbox/dungeons/dungeons.h"

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "config/worldmap.h"
#include "core/DateTime.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "rules/days.h"
#include "rules/dungeons.h"
#include "rules/teamdungeons.h"
#include "sandbox/GameServer.h"
#include "sandbox/attempts.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/dungeons/sweeps.h"
#include "sandbox/map/castles.h"
#include "sandbox/palace/palace.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t timesADay = 3;

// The player's progress in a dungeon that he has entered and not finished yet.
struct Run : wire::Message {
  int32_t dungeon{};
  int32_t fightsWon{};    // since the player last entered
  int32_t rewarded{};     // how many of its fights have been rewarded
  bool hasUsedAttempt{};  // an attempt was used up when a new day began
  static const wire::Schema schema;
};
MESSAGE(Run, REQ(1, dungeon), REQ(2, fightsWon), OPT(3, hasUsedAttempt), OPT(4, rewarded));

struct Dungeons : wire::Message {
  std::vector<int32_t> cleared;
  std::vector<SingleInstance> used;  // today's attempts; dungeons with the same commonID share them
  int32_t last{};                    // the dungeon in which his last run ended
  std::vector<Run> runs;
  static const wire::Schema schema;
};
MESSAGE(Dungeons, REP(1, cleared), REP(2, used), OPT(5, last), REP(6, runs));

const FubenData& DungeonOfToday(const GameServer& server) {
  const int32_t type = DungeonKindOn(DateTime::InChina(server.now() - dawn * 3600).DayOfWeek());
  for (const auto [id, dungeon] : server.tables.fubendata)
    if (dungeon->type == type) return *dungeon;
  throw Refusal{RET_FAIL};
}

SingleInstance& UsedOf(const Player& player, const FubenData& dungeon) {
  std::vector<SingleInstance>& used = player.Of<Dungeons>().used;
  for (SingleInstance& each : used)
    if (each.fubenID == dungeon.commonID) return each;
  return used.emplace_back(SingleInstance{.fubenID = dungeon.commonID, .times = timesADay});
}

SingleInstance StateOf(const Player& player, const FubenData& dungeon) {
  SingleInstance state = UsedOf(player, dungeon);
  state.fubenID = dungeon.fubenid;
  state.passFlag = std::ranges::count(player.Of<Dungeons>().cleared, dungeon.fubenid) ? 1 : 0;
  return state;
}

// Sends the client the state of all dungeons, or only of those that share their attempts with
// `changed`.
void Push(Visit& visit, const FubenData* changed = nullptr) {
  TocActorSingleInstanceData alone{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  TocActorMultipleInstanceData forTeams{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  for (const auto [id, dungeon] : visit.server.tables.fubendata) {
    if (changed && dungeon->commonID != changed->commonID) continue;
    const SingleInstance state = StateOf(visit.player, *dungeon);
    if (dungeon->IsForTeams())
      forTeams.infos.push_back({.fubenID = state.fubenID,
                                .times = state.times,
                                .passFlag = state.passFlag,
                                .buytimes = state.buytimes});
    else
      alone.infos.push_back(state);
    // This list tells the client which team dungeons the player's servant can enter for him. The
    // client already knows those up to lastTeamDungeonOfServant.
    if (!changed && id > lastTeamDungeonOfServant && id == dungeon->commonID &&
        !dungeon->IsTeamBoss()) {
      forTeams.activeType = DungeonNews::OpenOnes;
      forTeams.idLists.push_back(id);
    }
  }
  if (!alone.infos.empty()) visit.Push(alone);
  if (!forTeams.infos.empty()) visit.Push(forTeams);
}

void CheckEntry(const Visit& visit, const FubenData& dungeon) {
  for (const auto [id, place] : visit.server.tables.castleData)
    if (place->type == WorldMapType::SoloFuBen && place->param1 == dungeon.fubenid)
      CheckPlace(visit, *place);
  if (dungeon.IsOfTheDay() && dungeon.type != DungeonOfToday(visit.server).type)
    throw Refusal{RET_FIGHT_CANNOTFIGHTINSTANCE};
  const bool isListed = dungeon.type == FubenData::Ordinary || dungeon.IsOfTheDay();
  if (isListed && LevelOf(visit.player) < dungeon.lv) throw Refusal{RET_FIGHT_LEVELLIMIT};
  if (isListed && visit.player.props->JingjieLevel < dungeon.jingJieLv)
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (!HasAttempt(visit.player, dungeon)) throw Refusal{RET_FIGHT_INSTANCETIMESLIMIT};
}

// Ends the player's run through a dungeon and takes one attempt from him. If the run began on an
// earlier day, the attempt was already taken when that day ended (`hasUsedAttempt`).
void EndRun(Visit& visit, const FubenData& dungeon) {
  Dungeons& own = visit.player.Of<Dungeons>();
  const auto run = std::ranges::find(own.runs, dungeon.fubenid, &Run::dungeon);
  const bool hasUsedAttempt = run->hasUsedAttempt;
  own.runs.erase(run);
  own.last = dungeon.fubenid;
  if (hasUsedAttempt)
    Push(visit, &dungeon);
  else
    UseAttempt(visit, dungeon);
}

// A run through a dungeon uses up an attempt only when it ends. Call this function on each new day
// before the player gets new attempts, so that unfinished runs use up attempts of the old day.
void PayForRuns(const CsvManager& tables, Player& player) {
  for (Run& run : player.Of<Dungeons>().runs) {
    const FubenData* dungeon = tables.fubendata.Find(run.dungeon);
    if (!dungeon || dungeon->type == FubenData::InRuins || run.hasUsedAttempt) continue;
    int32_t& times = UsedOf(player, *dungeon).times;
    run.hasUsedAttempt = times > 0;
    times = std::max(times - 1, 0);
  }
}

const MapData& MapOf(const CsvManager& tables, const FubenData& dungeon) {
  const MapData* map = tables.mapData.Find(dungeon.mapid);
  if (!map || map->combatPointIDs.empty()) throw Refusal{RET_FAIL};
  return *map;
}

// Rewards a dungeon fight that the client has run itself.
void PayFight(Visit& visit, const TosNewSingleInstanceReward& ask,
              TocNewSingleInstanceReward& reply) {
  const CsvManager& tables = visit.server.tables;
  const FubenData* dungeon = tables.fubendata.Find(ask.fubenid);
  // The fights of teams run on the server, so no client may report them.
  if (!dungeon || dungeon->IsForTeams()) throw Refusal{RET_FAIL};
  const TocFightReward hasHadIt{.IsSuccess = true, .props = ActorProps{}};
  Dungeons& own = visit.player.Of<Dungeons>();
  auto run = std::ranges::find(own.runs, ask.fubenid, &Run::dungeon);
  if (run == own.runs.end()) {
    // The client reports the last victory again if the reply was lost.
    if (own.last == ask.fubenid && ask.isSuccess && !HasAttempt(visit.player, *dungeon)) {
      reply.fightRewards = {hasHadIt};
      return;
    }
    CheckEntry(visit, *dungeon);
    run = own.runs.insert(run, {.dungeon = ask.fubenid});
  }
  if (!ask.isSuccess) {
    EndRun(visit, *dungeon);
    throw Refusal{};
  }
  // Some dungeons share their attempts. Since the player began this run, he may have used up the
  // last attempt in another dungeon.
  if (!run->hasUsedAttempt && !HasAttempt(visit.player, *dungeon)) {
    run->fightsWon = 0;
    throw Refusal{RET_FIGHT_INSTANCETIMESLIMIT};
  }
  const std::vector<int32_t>& points = MapOf(tables, *dungeon).combatPointIDs;
  const CombatPoint& fight = tables.combatPoint[points.at(size_t(run->fightsWon++))];
  const bool isNew = run->fightsWon > run->rewarded;
  const bool isLast = size_t(run->fightsWon) == points.size();
  run->rewarded += isNew;
  reply.fightRewards = {isNew ? visit.server.Pay(visit, fight) : hasHadIt};
  if (!isLast) return;
  if (std::ranges::count(own.cleared, ask.fubenid) == 0) own.cleared.push_back(ask.fubenid);
  reply.paramRewards = GivePrize(visit, tables.combatPoint[points.back()]);
  visit.Count(TaskManner::Fuben);
  EndRun(visit, *dungeon);
}

// Gives all rewards of a dungeon that the player has cleared before, without a fight.
void SweepDungeon(Visit& visit, const TosFightSaoDangFuBen& ask, TocFightSaoDangFuBen& reply) {
  const CsvManager& tables = visit.server.tables;
  const FubenData* dungeon = tables.fubendata.Find(ask.fubenid);
  if (!dungeon || dungeon->IsForTeams() != (ask.fubenType == VQINSTANCETYPE_MULTIPLE))
    throw Refusal{RET_FAIL};
  if (!StateOf(visit.player, *dungeon).passFlag) throw Refusal{RET_FIGHT_PASSINSTANCEFIRST};
  const std::vector<int32_t>& points = MapOf(tables, *dungeon).combatPointIDs;
  CheckEntry(visit, *dungeon);
  if (dungeon->IsOfTheDay()) visit.Pay(VQPROPTYPE_DIAMOND, dungeonSweepPrice);
  UseAttempt(visit, *dungeon);
  visit.Count(dungeon->IsForTeams() ? TaskManner::ZuDuiFuebnXTimes : TaskManner::Fuben);
  Sweep(visit.server, visit, points, reply);
  reply.paramRewards = GivePrize(visit, tables.combatPoint[points.back()]);
}

constexpr int32_t token = 518;  // an item that gives one more attempt at the dungeon of the day

void UseToken(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  const FubenData& dungeon = DungeonOfToday(visit.server);
  visit.Take(token);
  SingleInstance& used = UsedOf(visit.player, dungeon);
  ++used.times;
  ++used.buytimes;
  Push(visit, &dungeon);
}

void BuyAttempt(Visit& visit, const TosBuyFuBenTimes& ask, TocBuyFuBenTimes&) {
  const FubenData* dungeon = visit.server.tables.fubendata.Find(ask.fubenID);
  const VipData* vip = visit.server.tables.vipData.Find(visit.player.props->VipLevel);
  int32_t& bought = visit.player.props->FubenBuyTimes;
  if (!dungeon || dungeon->type != FubenData::Ordinary) throw Refusal{RET_FAIL};
  if (!vip || bought >= vip->fubenTimes) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, dungeonAttemptPrice);
  ++bought;
  SingleInstance& used = UsedOf(visit.player, *dungeon);
  ++used.times;
  ++used.buytimes;
  Push(visit, dungeon);
  visit.PushProps({VQPROPTYPE_FUBENBUYTIMES});
}

}  // namespace

bool HasAttempt(const Player& player, const FubenData& dungeon) {
  if (dungeon.type == FubenData::InRuins) return MayEnterMansion(player, dungeon.yizhiID);
  return UsedOf(player, dungeon).times > 0;
}

void UseAttempt(Visit& visit, const FubenData& dungeon) {
  int32_t& times = UsedOf(visit.player, dungeon).times;
  if (dungeon.type == FubenData::InRuins)
    LeaveMansion(visit);
  else
    times = std::max(times - 1, 0);
  Push(visit, &dungeon);
}

TocFightReward ClearForTeam(Visit& visit, const FubenData& dungeon) {
  const CsvManager& tables = visit.server.tables;
  std::vector<int32_t>& cleared = visit.player.Of<Dungeons>().cleared;
  if (std::ranges::count(cleared, dungeon.fubenid) == 0) cleared.push_back(dungeon.fubenid);
  CheckEntry(visit, dungeon);
  UseAttempt(visit, dungeon);
  return GivePrize(visit, tables.combatPoint[MapOf(tables, dungeon).combatPointIDs.back()]);
}

void AnswerDungeons(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&](Player& player, Progress progress) {
    if (progress < Progress::End) return;
    // A test account that starts at the end of the game has already cleared the easier dungeons.
    // Ids below 3000 are dungeons for one player, and ids from 10000 to 11000 are dungeons for
    // teams.
    for (const auto [id, dungeon] : tables.fubendata)
      if (dungeon->type != FubenData::InRuins && (id < 3000 || (id > 10000 && id < 11000)))
        player.Of<Dungeons>().cleared.push_back(id);
  });
  server.AtNewDay([&tables](Player& player) {
    PayForRuns(tables, player);
    for (SingleInstance& used : player.Of<Dungeons>().used)
      FillUp(used.times, timesADay, used.buytimes);
    player.props->FubenBuyTimes = 0;
  });
  server.AtLogin([](Visit& visit) {
    visit.PushProps({VQPROPTYPE_FUBENBUYTIMES});
    Push(visit);
  });

  // A victory on the map shows that the player has left his dungeon. When he returns, he begins
  // with its first fight.
  server.AtVictory([&](Visit& visit, const CombatPoint& point) {
    const MapData* map = tables.mapData.Find(visit.player.props->MapID);
    if (map && std::ranges::count(map->combatPointIDs, point.id))
      for (Run& run : visit.player.Of<Dungeons>().runs) run.fightsWon = 0;
  });

  server.On(PayFight);
  const auto isOfDungeons = [](const TosFightSaoDangFuBen& ask) {
    return ask.fubenType != VQINSTANCETYPE_CHALLENGE;
  };
  server.On(isOfDungeons, true, SweepDungeon);
  server.On(&TosUsePackageItem::configID, token, UseToken);
  server.On(&TosBuyFuBenTimes::fubenTypeFlag, TeamFor::Dungeon, BuyAttempt);
}
