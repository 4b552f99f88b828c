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
const TocFightReward wonWithoutGains{.IsSuccess = true, .props = ActorProps{}};

// The player's progress in a dungeon that he has entered and not finished yet.
struct Run : wire::Message {
  int32_t dungeon{};
  int32_t fightsWon{};    // since the player last entered
  int32_t rewarded{};     // how many of its fights have been rewarded
  bool hasUsedAttempt{};  // an attempt was used up when a new day began
  static const wire::Schema schema;

  // Takes the player back to the first fight. Those that were rewarded aren't rewarded again.
  void Restart() { fightsWon = 0; }
};
MESSAGE(Run, REQ(1, dungeon), REQ(2, fightsWon), OPT(3, hasUsedAttempt), OPT(4, rewarded));

struct Dungeons : wire::Message {
  std::vector<int32_t> cleared;
  std::vector<SingleInstance> attempts;  // left today; dungeons with the same commonID share them
  int32_t last{};                        // the dungeon in which his last run ended
  std::vector<Run> runs;
  static const wire::Schema schema;
};
MESSAGE(Dungeons, REP(1, cleared), REP(2, attempts), OPT(5, last), REP(6, runs));

// Mansions are ruins that the player has bought. His palace counts how often he can visit them.
bool IsInMansion(const FubenData& dungeon) {
  return dungeon.type == FubenData::InRuins;
}

const FubenData& DungeonOfToday(const GameServer& server) {
  const int32_t type = DungeonKindOn(DateTime::InChina(server.now() - dawn * 3600).DayOfWeek());
  for (const auto [id, dungeon] : server.tables.fubendata)
    if (dungeon->type == type) return *dungeon;
  throw Refusal{RET_FAIL};
}

SingleInstance& AttemptsIn(const Player& player, const FubenData& dungeon) {
  std::vector<SingleInstance>& attempts = player.Of<Dungeons>().attempts;
  for (SingleInstance& each : attempts)
    if (each.fubenID == dungeon.commonID) return each;
  return attempts.emplace_back(SingleInstance{.fubenID = dungeon.commonID, .times = timesADay});
}

bool HasCleared(const Player& player, int32_t dungeon) {
  return std::ranges::count(player.Of<Dungeons>().cleared, dungeon) > 0;
}

void MarkCleared(const Player& player, int32_t dungeon) {
  if (!HasCleared(player, dungeon)) player.Of<Dungeons>().cleared.push_back(dungeon);
}

SingleInstance StateOf(const Player& player, const FubenData& dungeon) {
  SingleInstance state = AttemptsIn(player, dungeon);
  state.fubenID = dungeon.fubenid;
  state.passFlag = HasCleared(player, dungeon.fubenid) ? 1 : 0;
  return state;
}

// Lists the team dungeons that the player's servant can enter for him, each by its easiest version.
// The client itself knows the ones with low ids, so only those with higher ids are sent.
void AddDungeonsOfServant(const CsvManager& tables, TocActorMultipleInstanceData& message) {
  message.activeType = DungeonNews::OpenOnes;
  for (const auto [id, dungeon] : tables.fubendata) {
    const bool isEasiest = id == dungeon->commonID;
    if (isEasiest && id > lastTeamDungeonKnownToClient && !dungeon->IsTeamBoss())
      message.idLists.push_back(id);
  }
}

// Sends the client the state of all dungeons, or of those that share attempts with `changed`.
void TellDungeons(Visit& visit, const FubenData* changed = nullptr) {
  TocActorSingleInstanceData alone{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  TocActorMultipleInstanceData forTeams{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  for (const auto [id, dungeon] : visit.server.tables.fubendata) {
    if (changed && dungeon->commonID != changed->commonID) continue;
    const SingleInstance state = StateOf(visit.player, *dungeon);
    if (dungeon->IsForTeams())
      CopySame(state, forTeams.infos.emplace_back());
    else
      alone.infos.push_back(state);
  }
  // The spirit servant fights in team dungeons for the player. His list never changes.
  if (!changed) AddDungeonsOfServant(visit.server.tables, forTeams);
  if (!alone.infos.empty()) visit.Push(alone);
  if (!forTeams.infos.empty()) visit.Push(forTeams);
}

// Refuses if the player can't enter this dungeon now. If a place on the world map leads to it, he
// must also meet the conditions of this place.
void CheckEntry(const Visit& visit, const FubenData& dungeon) {
  for (const auto [id, place] : visit.server.tables.castleData)
    if (place->type == WorldMapType::SoloFuBen && place->param1 == dungeon.fubenid)
      CheckPlace(visit, *place);
  if (dungeon.IsOfTheDay() && dungeon.type != DungeonOfToday(visit.server).type)
    throw Refusal{RET_FIGHT_CANNOTFIGHTINSTANCE};
  // For the others, his level doesn't count: he has cleared them in a team, or owns their mansion.
  const bool isForEverybody = dungeon.type == FubenData::Ordinary || dungeon.IsOfTheDay();
  if (isForEverybody && LevelOf(visit.player) < dungeon.lv) throw Refusal{RET_FIGHT_LEVELLIMIT};
  if (isForEverybody && visit.player.props->JingjieLevel < dungeon.jingJieLv)
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (!HasAttempt(visit.player, dungeon)) throw Refusal{RET_FIGHT_INSTANCETIMESLIMIT};
}

// Ends the player's run and takes an attempt from him, unless PayForRuns has already taken it.
void EndRun(Visit& visit, const FubenData& dungeon) {
  Dungeons& own = visit.player.Of<Dungeons>();
  const auto run = std::ranges::find(own.runs, dungeon.fubenid, &Run::dungeon);
  const bool hasUsedAttempt = run->hasUsedAttempt;
  own.runs.erase(run);
  own.last = dungeon.fubenid;
  if (hasUsedAttempt)
    TellDungeons(visit, &dungeon);
  else
    UseAttempt(visit, dungeon);
}

// A run uses up an attempt only when it ends. Call this on each new day before the player gets new
// attempts, so that unfinished runs use up attempts of the old day.
void PayForRuns(const CsvManager& tables, Player& player) {
  for (Run& run : player.Of<Dungeons>().runs) {
    const FubenData* dungeon = tables.fubendata.Find(run.dungeon);
    if (!dungeon || IsInMansion(*dungeon) || run.hasUsedAttempt) continue;
    int32_t& attemptsLeft = AttemptsIn(player, *dungeon).times;
    if (attemptsLeft < 1) continue;
    --attemptsLeft;
    run.hasUsedAttempt = true;
  }
}

const MapData& MapOf(const CsvManager& tables, const FubenData& dungeon) {
  const MapData* map = tables.mapData.Find(dungeon.mapid);
  if (!map || map->combatPointIDs.empty()) throw Refusal{RET_FAIL};
  return *map;
}

// Returns the player's run through this dungeon. If he has none, he begins one now.
Run& RunThrough(const Visit& visit, const FubenData& dungeon) {
  std::vector<Run>& runs = visit.player.Of<Dungeons>().runs;
  const auto run = std::ranges::find(runs, dungeon.fubenid, &Run::dungeon);
  if (run != runs.end()) return *run;
  CheckEntry(visit, dungeon);
  return runs.emplace_back(Run{.dungeon = dungeon.fubenid});
}

// Returns whether the player has just finished this dungeon and has no attempt left.
bool HasJustFinished(const Player& player, const FubenData& dungeon) {
  const Dungeons& own = player.Of<Dungeons>();
  const bool isInside = std::ranges::count(own.runs, dungeon.fubenid, &Run::dungeon) > 0;
  return !isInside && own.last == dungeon.fubenid && !HasAttempt(player, dungeon);
}

// Rewards the next fight of the player's run, and the last one also with the dungeon's prize.
void RewardNextFight(Visit& visit, const FubenData& dungeon, Run& run,
                     TocNewSingleInstanceReward& reply) {
  const CsvManager& tables = visit.server.tables;
  const std::vector<int32_t>& fights = MapOf(tables, dungeon).combatPointIDs;
  const CombatPoint& fight = tables.combatPoint[fights.at(size_t(run.fightsWon))];
  ++run.fightsWon;
  const bool isLast = size_t(run.fightsWon) == fights.size();
  const bool wasRewarded = run.fightsWon <= run.rewarded;  // before the run was restarted
  if (!wasRewarded) ++run.rewarded;
  reply.fightRewards = {wasRewarded ? wonWithoutGains : visit.server.RewardVictory(visit, fight)};
  if (!isLast) return;
  MarkCleared(visit.player, dungeon.fubenid);
  reply.paramRewards = GivePrize(visit, fight);
  visit.Count(TaskManner::Fuben);
  EndRun(visit, dungeon);
}

// Rewards the player for a fight that the client has simulated. A defeat ends his run instead.
void RewardFight(Visit& visit, const TosNewSingleInstanceReward& ask,
                 TocNewSingleInstanceReward& reply) {
  const FubenData* dungeon = visit.server.tables.fubendata.Find(ask.fubenid);
  // The fights of teams run on the server, so no client may report them.
  if (!dungeon || dungeon->IsForTeams()) throw Refusal{RET_FAIL};
  // After a lost connection, the client repeats the report of a victory that brought no reward. If
  // this victory ended the player's last attempt, he can't begin a new run, so only confirm it.
  if (ask.isSuccess && HasJustFinished(visit.player, *dungeon)) {
    reply.fightRewards = {wonWithoutGains};
    return;
  }
  Run& run = RunThrough(visit, *dungeon);
  if (!ask.isSuccess) {
    EndRun(visit, *dungeon);
    throw Refusal{};  // when a reply reports a failure, the client shows that the fight is lost
  }
  // Dungeons can share attempts, so he may have used up the last one elsewhere during this run.
  if (!run.hasUsedAttempt && !HasAttempt(visit.player, *dungeon)) {
    run.Restart();
    throw Refusal{RET_FIGHT_INSTANCETIMESLIMIT};
  }
  RewardNextFight(visit, *dungeon, run, reply);
}

// Gives all rewards of a dungeon that the player has cleared before, without a fight.
void SweepDungeon(Visit& visit, const TosFightSaoDangFuBen& ask, TocFightSaoDangFuBen& reply) {
  const CsvManager& tables = visit.server.tables;
  const FubenData* dungeon = tables.fubendata.Find(ask.fubenid);
  if (!dungeon || dungeon->IsForTeams() != (ask.fubenType == VQINSTANCETYPE_MULTIPLE))
    throw Refusal{RET_FAIL};
  if (!HasCleared(visit.player, dungeon->fubenid)) throw Refusal{RET_FIGHT_PASSINSTANCEFIRST};
  const std::vector<int32_t>& fights = MapOf(tables, *dungeon).combatPointIDs;
  CheckEntry(visit, *dungeon);
  if (dungeon->IsOfTheDay()) visit.Pay(VQPROPTYPE_DIAMOND, dungeonSweepPrice);
  UseAttempt(visit, *dungeon);
  visit.Count(dungeon->IsForTeams() ? TaskManner::ZuDuiFuebnXTimes : TaskManner::Fuben);
  Sweep(visit.server, visit, fights, reply);
  reply.paramRewards = GivePrize(visit, tables.combatPoint[fights.back()]);
}

void AddBoughtAttempt(Visit& visit, const FubenData& dungeon) {
  SingleInstance& attempts = AttemptsIn(visit.player, dungeon);
  ++attempts.times;
  ++attempts.buytimes;
  TellDungeons(visit, &dungeon);
}

constexpr int32_t token = 518;  // an item that gives one more attempt at the dungeon of the day

void UseToken(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  const FubenData& dungeon = DungeonOfToday(visit.server);
  visit.Take(token);
  AddBoughtAttempt(visit, dungeon);
}

// The player buys an attempt at an ordinary dungeon. His VIP level limits how many he gets a day.
void BuyAttempt(Visit& visit, const TosBuyFuBenTimes& ask, TocBuyFuBenTimes&) {
  const FubenData* dungeon = visit.server.tables.fubendata.Find(ask.fubenID);
  const VipData* vip = visit.server.tables.vipData.Find(visit.player.props->VipLevel);
  int32_t& bought = visit.player.props->FubenBuyTimes;
  if (!dungeon || dungeon->type != FubenData::Ordinary) throw Refusal{RET_FAIL};
  if (!vip || bought >= vip->fubenTimes) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, dungeonAttemptPrice);
  ++bought;
  AddBoughtAttempt(visit, *dungeon);
  visit.PushProps({VQPROPTYPE_FUBENBUYTIMES});
}

// A player who starts near the end of the game has cleared the easier dungeons. The thousands of a
// dungeon's id are its difficulty: from 1 to 3 for one player, and from 10 for teams.
void ClearEasierDungeons(const CsvManager& tables, Player& player) {
  for (const auto [id, dungeon] : tables.fubendata) {
    if (IsInMansion(*dungeon)) continue;  // he doesn't own a mansion yet
    const bool isEasyForOne = id < 3000;
    const bool isEasiestForTeams = id > 10'000 && id < 11'000;
    if (isEasyForOne || isEasiestForTeams) player.Of<Dungeons>().cleared.push_back(id);
  }
}

void BeginDay(const CsvManager& tables, Player& player) {
  PayForRuns(tables, player);
  for (SingleInstance& attempts : player.Of<Dungeons>().attempts)
    FillUp(attempts.times, timesADay, attempts.buytimes);
  player.props->FubenBuyTimes = 0;
}

// A victory on the map shows that the player has left his dungeon. There he must begin anew.
void LeaveDungeons(const Visit& visit, const CombatPoint& won) {
  const MapData* map = visit.server.tables.mapData.Find(visit.player.props->MapID);
  const bool isOnMap = map && std::ranges::count(map->combatPointIDs, won.id) > 0;
  if (!isOnMap) return;
  for (Run& run : visit.player.Of<Dungeons>().runs) run.Restart();
}

}  // namespace

bool HasAttempt(const Player& player, const FubenData& dungeon) {
  if (IsInMansion(dungeon)) return MayEnterMansion(player, dungeon.yizhiID);
  return AttemptsIn(player, dungeon).times > 0;
}

void UseAttempt(Visit& visit, const FubenData& dungeon) {
  if (IsInMansion(dungeon)) {
    LeaveMansion(visit);  // counts this visit to a mansion
  } else {
    int32_t& left = AttemptsIn(visit.player, dungeon).times;
    left = std::max(left - 1, 0);
  }
  TellDungeons(visit, &dungeon);
}

TocFightReward ClearForTeam(Visit& visit, const FubenData& dungeon) {
  const CsvManager& tables = visit.server.tables;
  MarkCleared(visit.player, dungeon.fubenid);
  UseAttempt(visit, dungeon);
  return GivePrize(visit, tables.combatPoint[MapOf(tables, dungeon).combatPointIDs.back()]);
}

// Registers all that the server does about dungeons.
void AnswerDungeons(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&tables](Player& player, Progress progress) {
    if (progress >= Progress::End) ClearEasierDungeons(tables, player);
  });
  server.AtNewDay([&tables](Player& player) { BeginDay(tables, player); });
  server.AtLogin([](Visit& visit) {
    visit.PushProps({VQPROPTYPE_FUBENBUYTIMES});
    TellDungeons(visit);
  });
  server.AtVictory(LeaveDungeons);
  server.On(RewardFight);
  const auto isOfDungeons = [](const TosFightSaoDangFuBen& ask) {
    return ask.fubenType != VQINSTANCETYPE_CHALLENGE;
  };
  server.On(isOfDungeons, SweepDungeon);
  server.On(&TosUsePackageItem::configID, token, UseToken);
  server.On(&TosBuyFuBenTimes::fubenTypeFlag, TeamFor::Dungeon, BuyAttempt);
}
