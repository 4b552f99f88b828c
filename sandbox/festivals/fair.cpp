#include <numeric>

#include "config/calendar.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/RaceHours.h"
#include "rules/bossids.h"
#include "rules/days.h"
#include "rules/goods.h"
#include "rules/lanternstreet.h"
#include "rules/riddles.h"
#include "rules/snowmen.h"
#include "rules/titles.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/festivals/festivals.h"
#include "sandbox/newplayers.h"
#include "sandbox/pairs.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  LastStage = Paired::huadengStartID,
  RiddlesToday = Paired::DengMiTimes,
  BetToday = BullRace::pair,
  Snowballs = Paired::XueRenValue,
  SnowRewards = Paired::XueRenRewardTimes
};

// Adds a player to the list for a game of the fair. `value` is how many puzzles or riddles he has
// solved, or the number of the bull on which he bets. With 0, he takes no part, and isn't listed.
void AddToList(const GameServer& server, const Player& player, int32_t value, TocMiaoHuiOP& reply) {
  if (value < 1) return;
  reply.infos.push_back({.index = int32_t(reply.infos.size()) + 1,
                         .value = value,
                         .name = player.props->ActorName,
                         .actorID = player.role->ActorID,
                         .actorKey = KeyOf(server, player)});
}

// Lists the players, the best first. `inventFor` invents what computer-controlled ones have solved.
void Rank(const Visit& visit, int32_t own, int32_t (*inventFor)(const Player& other),
          TocMiaoHuiOP& reply) {
  AddToList(visit.server, visit.player, own, reply);
  for (const Player& other : visit.server.Others())
    AddToList(visit.server, other, inventFor(other), reply);
  std::ranges::stable_sort(reply.infos, std::greater(), &MiaoHuiPaiHangBangInfo::value);
  for (size_t i = 0; i < reply.infos.size(); ++i) reply.infos[i].index = int32_t(i) + 1;
}

// --- The street of lanterns ---

// The player has solved the next puzzle. Larger grids bring him more.
void SolveStreet(Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
  const int32_t next = NextLanternStreet(visit.ValueOf(LastStage));
  const HuaDengData* street = visit.server.tables.huadengDatas.Find(next);
  if (ask.params.empty() || ask.params[0] != next || !street) throw Refusal{RET_FAIL};
  visit.Take(Goods::fairTicket);
  visit.SetValue(LastStage, next);
  const int32_t rows = street->stages.at(0);
  reply.items = {{.id = Goods::fairVoucher, .count = rows - 1},
                 {.id = Goods::spiritTicket, .count = 2 * rows}};
  visit.Give(reply.items);
}

// Ranks the players by their solved puzzles. Computer-controlled ones solve more at higher levels.
void ShowStreetRanking(Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
  // The player solves the puzzles in the order of their ids, which are consecutive.
  const int32_t firstPuzzle = NextLanternStreet(0);
  const int32_t nextPuzzle = NextLanternStreet(visit.ValueOf(LastStage));
  const auto solvedBy = [](const Player& other) {
    constexpr int32_t levelsPerPuzzle = 6, most = 30;
    return std::min(LevelOf(other) / levelsPerPuzzle, most);
  };
  Rank(visit, nextPuzzle - firstPuzzle, solvedBy, reply);
}

// --- The riddles ---

// The riddles at the temple fair. They change for all players every ten minutes.
struct Riddles : wire::Message {
  int32_t round{};
  std::vector<DengMiInfo> lanterns;
  static const wire::Schema schema;
};
MESSAGE(Riddles, OPT(1, round), REP(2, lanterns));

struct RiddleCount : wire::Message {
  int32_t solved{};
  static const wire::Schema schema;
};
MESSAGE(RiddleCount, OPT(1, solved));

using namespace RiddleState;

bool IsBeingSolved(const DengMiInfo& lantern, int32_t now) {
  return lantern.state == Grabbed && now < lantern.startTime + secondsForRiddle;
}

// Replaces the riddles on the lanterns, except those that a player is just solving.
void HangUpNewRiddles(GameServer& server, std::vector<DengMiInfo>& lanterns) {
  constexpr size_t most = 12;
  std::vector<int32_t> unused;  // the riddles that are on no lantern
  for (const auto [id, row] : server.tables.dengmiDatas) unused.push_back(id);
  lanterns.resize(std::min(most, unused.size()));
  for (const DengMiInfo& lantern : lanterns) std::erase(unused, lantern.id);
  for (size_t i = 0; i < lanterns.size(); ++i) {
    if (IsBeingSolved(lanterns[i], int32_t(server.now()))) continue;
    // The lantern may get its old riddle again, because there may be no other one left.
    if (lanterns[i].id) unused.push_back(lanterns[i].id);
    const auto drawn = unused.begin() + server.dice.Draw(0, int(unused.size()));
    lanterns[i] = {.index = int32_t(i), .id = *drawn};
    unused.erase(drawn);
  }
}

void Release(DengMiInfo& lantern) {
  lantern.state = Free;
  lantern.name = lantern.actorKey = "";
}

// Every third riddle is solved by a computer-controlled player, unless a real player has grabbed it
// before. `round` says which riddles these are: new ones come every ten minutes, counted from 1970.
void LetOthersSolve(GameServer& server, int32_t round, DengMiInfo& lantern) {
  constexpr int32_t secondsPerLantern = 45, secondsToSolve = 60;
  // They come one after the other, and finish before the next riddles appear.
  const int32_t arrival = round * secondsToNewRiddles + secondsPerLantern * (lantern.index + 1);
  const int32_t now = int32_t(server.now());
  const bool isForThem = lantern.index % 3 == 1;
  if (!isForThem || now < arrival || lantern.state == Solved) return;
  const std::vector<Player>& others = server.Others();
  const Player& other = others[size_t(round + lantern.index) % others.size()];
  const std::string key = KeyOf(server, other);
  if (lantern.state == Grabbed && lantern.actorKey != key) return;
  if (lantern.state == Free) lantern.startTime = arrival;
  lantern.state = now < arrival + secondsToSolve ? Grabbed : Solved;
  lantern.name = other.props->ActorName;
  lantern.actorKey = key;
}

// Returns the lanterns with their riddles, after updating them.
std::vector<DengMiInfo>& LanternsNow(GameServer& server) {
  Riddles& riddles = server.World().Of<Riddles>();
  const int32_t now = int32_t(server.now()), round = now / secondsToNewRiddles;
  if (riddles.round != round) {
    riddles.round = round;
    HangUpNewRiddles(server, riddles.lanterns);
  }
  for (DengMiInfo& lantern : riddles.lanterns) {
    const bool isAbandoned = lantern.state == Grabbed && !IsBeingSolved(lantern, now);
    if (isAbandoned) Release(lantern);
    LetOthersSolve(server, round, lantern);
  }
  return riddles.lanterns;
}

void ShowRiddles(Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
  reply.dengmis = LanternsNow(visit.server);
}

DengMiInfo& ChosenLantern(std::vector<DengMiInfo>& lanterns, const TosMiaoHuiOP& ask) {
  return Find(lanterns, &DengMiInfo::index, ask.params.empty() ? -1 : ask.params[0], RET_FAIL);
}

// The player pays for the right to solve a riddle before anybody else, but only one at a time.
void GrabLantern(Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
  std::vector<DengMiInfo>& lanterns = LanternsNow(visit.server);
  reply.dengmis = lanterns;  // the client shows them even if the request is refused
  DengMiInfo& lantern = ChosenLantern(lanterns, ask);
  const std::string key = KeyOf(visit.server, visit.player);
  const bool hasOne = std::ranges::any_of(lanterns, [&](const DengMiInfo& each) {
    return each.state == Grabbed && each.actorKey == key;
  });
  const bool isTaken = lantern.state != Free;
  if (isTaken || hasOne || visit.ValueOf(RiddlesToday) >= riddlesADay) throw Refusal{};
  visit.Pay(VQPROPTYPE_DIAMOND, priceOfRiddle);
  lantern.state = Grabbed;
  lantern.startTime = int32_t(visit.server.now());
  lantern.name = visit.player.props->ActorName;
  lantern.actorKey = key;
  reply.dengmis = lanterns;
}

// The table arranges the four answers so that the riddle's id tells which one is right.
int32_t RightAnswerTo(const DengMiData& riddle) {
  return riddle.id % 4 + 1;
}

void RewardRiddle(Visit& visit, const DengMiData& riddle, TocMiaoHuiOP& reply) {
  ++visit.player.Of<RiddleCount>().solved;
  CountToward(visit, Title::luckyCarp);
  visit.AddToValue(RiddlesToday);
  reply.items = {{.id = Goods::fairVoucher, .count = VouchersForRiddle(riddle.quality)}};
  std::ranges::copy(ToItems(Counted(riddle.items, riddle.nums)), std::back_inserter(reply.items));
  visit.Give(reply.items);
}

// The player answers the riddle that he has grabbed. If he is wrong, everybody can grab it again.
void SolveRiddle(Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
  std::vector<DengMiInfo>& lanterns = LanternsNow(visit.server);
  reply.dengmis = lanterns;  // the client shows them even if the request is refused
  DengMiInfo& lantern = ChosenLantern(lanterns, ask);
  const bool isHis =
      lantern.state == Grabbed && lantern.actorKey == KeyOf(visit.server, visit.player);
  if (!isHis || ask.params.size() < 2) throw Refusal{};
  const DengMiData& riddle = visit.server.tables.dengmiDatas[lantern.id];
  reply.bRight = ask.params[1] == RightAnswerTo(riddle);
  if (reply.bRight) {
    visit.Take(Goods::fairTicket);
    lantern.state = Solved;
    RewardRiddle(visit, riddle, reply);
  } else {
    Release(lantern);
  }
  reply.dengmis = LanternsNow(visit.server);  // somebody else may grab the released one at once
}

void ShowRiddleRanking(Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
  // The numbers of computer-controlled players are invented, but stay the same.
  const auto solvedBy = [](const Player& other) { return other.role->ActorID * 7 % 23; };
  Rank(visit, visit.player.Of<RiddleCount>().solved, solvedBy, reply);
}

// --- The race ---

using BullRace::bulls, BullRace::segments;

// The player's bet on a bull.
struct Racing : wire::Message {
  int32_t raceStart{}, bull{};  // `raceStart` is 0 if he has no bet
  int32_t announced{};          // the start of the last race that was announced to the player
  static const wire::Schema schema;
};
MESSAGE(Racing, OPT(1, raceStart), OPT(2, bull), OPT(4, announced));

RaceHours HoursAt(const GameServer& server) {
  return RaceHours(DateTime::InChina(server.now()));
}
int32_t StartOfLastRace(const GameServer& server) {
  return int32_t(server.now()) - HoursAt(server).SinceLast();
}
// Returns when the next race begins. While a race is running, returns when that race began.
int32_t StartOfNextRace(const GameServer& server) {
  const RaceHours hours = HoursAt(server);
  return int32_t(server.now()) +
         (hours.IsOn() ? -hours.SinceStart() : hours.ToNext() + RaceHours::preparation);
}

// Divides a bull's time for the whole race into random times for its segments.
std::vector<int32_t> SegmentTimes(int32_t total, Dice& dice) {
  constexpr int32_t fastest = 60, slowest = 80;  // only their ratio matters
  std::vector<int32_t> times;
  for (int segment = 0; segment < segments; ++segment) times.push_back(dice.Draw(fastest, slowest));
  const int32_t sum = std::accumulate(times.begin(), times.end(), 0);
  for (int32_t& time : times) time = time * total / sum;
  const int32_t rounded = std::accumulate(times.begin(), times.end(), 0);
  times.back() += total - rounded;
  return times;
}

// The course of a race. The race's start is the random seed, so the course is always the same.
struct Race {
  explicit Race(int32_t start) {
    constexpr int32_t leastBehind = 4, mostBehind = 21;  // in tenths of a second
    Dice dice{uint32_t(start)};
    winner = dice.Draw(1, bulls + 1);
    for (int32_t bull = 1; bull <= bulls; ++bull) {
      const int32_t behind = bull == winner ? 0 : dice.Draw(leastBehind, mostBehind + 1);
      const std::vector<int32_t> times = SegmentTimes(10 * winnerSeconds + behind, dice);
      segmentTimes.insert(segmentTimes.end(), times.begin(), times.end());
    }
  }

  static constexpr int32_t winnerSeconds = 64;
  // In tenths of a second: the first bull's time for each segment, then those of the next one.
  std::vector<int32_t> segmentTimes;
  int32_t winner = 0;
};

// Tells a player who has bet on the present race that it has started.
void AnnounceRace(Visit& visit) {
  constexpr int32_t secondsToAnnounce = 60;
  const int32_t start = StartOfLastRace(visit.server);
  Racing& racing = visit.player.Of<Racing>();
  const bool isNew = int32_t(visit.server.now()) < start + secondsToAnnounce;
  const bool hasBet = racing.raceStart == start;
  if (!isNew || !hasBet || racing.announced == start) return;
  racing.announced = start;
  visit.Push(
      TocMiaoHuiOP{.type = RaceStarts, .bSuccess = true, .results = Race(start).segmentTimes});
}

// After the race, ends the player's bet. If his bull has won, he gets his prize by mail.
void SettleBet(Visit& visit) {
  Racing& racing = visit.player.Of<Racing>();
  const int32_t end = racing.raceStart + Race::winnerSeconds;
  if (!racing.raceStart || int32_t(visit.server.now()) < end) return;
  const int32_t winner = Race(racing.raceStart).winner;
  racing.raceStart = 0;
  // Until the race is over, BetToday is the player's bull, unless a new day has reset it.
  if (visit.ValueOf(BetToday) == racing.bull) visit.SetValue(BetToday, BullRace::raced);
  if (winner != racing.bull) return;
  CountToward(visit, Title::goodEyeForBulls);
  SendMail(visit, "金牛快跑",
           "道友慧眼识牛，您支持的金牛夺得头名！\n奖品随信奉上，牛已经去吃草了。",
           {{.id = Goods::fairVoucher, .count = 5}, {.id = Goods::silverChest, .count = 2}});
}

// The player can bet on one race a day, as long as no race is running.
void BetOnBull(Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP&) {
  const int32_t bull = ask.params.empty() ? 0 : ask.params[0];
  const bool hasBetToday = visit.ValueOf(BetToday) != 0;
  const bool isRaceHour = HoursAt(visit.server).IsOn();
  if (bull < 1 || bull > bulls || hasBetToday || isRaceHour) throw Refusal{RET_FAIL};
  visit.Take(Goods::fairTicket);
  Racing& racing = visit.player.Of<Racing>();
  racing.raceStart = StartOfNextRace(visit.server);
  racing.bull = bull;
  visit.SetValue(BetToday, bull);
}

// Returns the bull on which a computer-controlled player bets, or 0 if he doesn't bet on this race.
int32_t InventedBetOf(const Player& other, int32_t raceStart) {
  const int32_t mood = (other.role->ActorID * 31 + raceStart / RaceHours::quarter) % 5;
  return mood < bulls ? mood + 1 : 0;
}

// Lists the players who have bet on the next race.
void ShowBackers(Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
  const int32_t start = StartOfNextRace(visit.server);
  for (const Player& other : visit.server.Others())  // all of them are computer-controlled
    AddToList(visit.server, other, InventedBetOf(other, start), reply);
  const Racing& racing = visit.player.Of<Racing>();
  if (racing.raceStart == start) AddToList(visit.server, visit.player, racing.bull, reply);
}

void ShowRace(Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
  reply.results = Race(StartOfLastRace(visit.server)).segmentTimes;
}

// --- The snowmen ---

constexpr size_t snowmen = 2;

// How many snowballs were thrown at each snowman. `today` counts only those of real players.
struct Snow : wire::Message {
  int32_t day{};
  std::vector<int32_t> today, yesterday;
  static const wire::Schema schema;
};
MESSAGE(Snow, OPT(1, day), REP(2, today), REP(3, yesterday));

// Returns how many snowballs computer-controlled players throw at a snowman in the first `seconds`
// of a day. Both get nearly the same number, so that the real player decides which snowman wins.
int32_t ThrownByOthers(int32_t day, size_t snowman, int32_t seconds) {
  const bool isFavourite = (day + int32_t(snowman)) % 2 == 1;
  return 3 * (seconds / 60) + (isFavourite ? seconds / 1440 : 0);
}

// Begins a new day, on which both snowmen are small again. The game's first day has no yesterday.
void BeginDay(Snow& snow, int32_t today) {
  const bool isFirstDay = snow.day == 0;
  const bool hasPlayedYesterday = snow.day == today - 1;
  snow.yesterday.assign(snowmen, 0);
  if (!isFirstDay)
    for (size_t snowman = 0; snowman < snowmen; ++snowman)
      snow.yesterday[snowman] = (hasPlayedYesterday ? snow.today[snowman] : 0) +
                                ThrownByOthers(today - 1, snowman, /*seconds=*/24 * 3600);
  snow.today.assign(snowmen, 0);
  snow.day = today;
}

Snow& SnowOfToday(GameServer& server) {
  Snow& snow = server.World().Of<Snow>();
  const int32_t today = DayOf(server.now());
  if (snow.day != today) BeginDay(snow, today);
  return snow;
}

// Each player fights against the snow monster for his level.
int32_t SnowMonsterFor(int32_t level) {
  return level >= 110  ? snowMonsters.last
         : level >= 70 ? snowMonsters.first + 1
                       : snowMonsters.first;
}

// Returns how many snowballs hit each snowman today and yesterday, and the player's snow monster.
XueRenInfo SnowmenNow(Visit& visit) {
  GameServer& server = visit.server;
  const Snow& snow = SnowOfToday(server);
  const int32_t secondsToday = int32_t(server.now() - DawnOf(snow.day));
  const int32_t monster = SnowMonsterFor(LevelOf(visit.player));
  return {.Value01 = snow.today[0] + ThrownByOthers(snow.day, 0, secondsToday),
          .Value02 = snow.today[1] + ThrownByOthers(snow.day, 1, secondsToday),
          .ZuoTianValue01 = snow.yesterday[0],
          .ZuoTianValue02 = snow.yesterday[1],
          .BossID = monster,
          .curHp = SharedBossFor(server, visit.player, monster).leftHP};
}

void TellSnowmen(Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
  reply.xueren = SnowmenNow(visit);
}

// The player throws snowballs at one of the two snowmen, which makes it bigger.
void ThrowSnowballs(Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
  if (ask.params.size() < 2) throw Refusal{RET_FAIL};
  const int32_t snowman = ask.params[0], count = ask.params[1];
  const bool isSnowman = snowman >= ExperienceSnowman && snowman <= DropSnowman;
  if (!isSnowman || count < 1 || count > mostSnowballsAtOnce) throw Refusal{RET_FAIL};
  visit.Take(Goods::snowball, count);
  SnowOfToday(visit.server).today[size_t(snowman - ExperienceSnowman)] += count;
  visit.AddToValue(Snowballs, count);
  CountToward(visit, Title::strongArm, count);
  reply.xueren = SnowmenNow(visit);
}

// Exchanges a ticket for vouchers, once for each 30 snowballs that the player has thrown.
void ClaimVouchers(Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
  const int32_t earned = visit.ValueOf(Snowballs) / snowballsOfReward;
  if (visit.ValueOf(SnowRewards) >= earned) throw Refusal{RET_FAIL};
  visit.Take(Goods::fairTicket);
  visit.AddToValue(SnowRewards);
  reply.items = {{.id = Goods::fairVoucher, .count = vouchersForSnow}};
  visit.Give(reply.items);
  reply.xueren = SnowmenNow(visit);
}

// Gives a player who doesn't start as a beginner what he needs for the games of the fair.
void StartFair(Player& player, Progress progress) {
  constexpr int32_t tickets = 20, snowballs = 60;
  player.SetValue(LastStage, 0);
  if (progress == Progress::Beginner) return;
  EnsureAtLeast(player, Goods::fairTicket, tickets);
  EnsureAtLeast(player, Goods::snowball, snowballs);
}

}  // namespace

int32_t SnowmanBonus(GameServer& server, Snowman which) {
  const std::vector<int32_t>& yesterday = SnowOfToday(server).yesterday;
  return BonusOf(which, yesterday[0], yesterday[1]);
}

// Registers all that the server does about the games of the fair.
void AnswerFair(GameServer& server) {
  server.AtStart(StartFair);
  server.AtNewDay([&server](Player& player) {
    player.SetValue(RiddlesToday, 0);
    // The player can bet again, unless the race of his last bet hasn't started yet.
    if (player.Of<Racing>().raceStart <= server.now()) player.SetValue(BetToday, 0);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushValues({LastStage, RiddlesToday, BetToday, Snowballs, SnowRewards});
  });
  server.AfterAnswers(AnnounceRace);
  server.AfterAnswers(SettleBet);
  const auto on = [&server](FairRequest request, auto answer) {
    server.On(&TosMiaoHuiOP::type, int32_t(request), answer);
  };
  on(SolveStage, SolveStreet);
  on(RankStages, ShowStreetRanking);
  on(ListRiddles, ShowRiddles);
  on(GrabRiddle, GrabLantern);
  on(AnswerRiddle, SolveRiddle);
  on(RankRiddles, ShowRiddleRanking);
  on(BackBull, BetOnBull);
  on(ListBackers, ShowBackers);
  on(WatchRace, ShowRace);
  on(ShowSnowmen, TellSnowmen);
  on(ThrowSnow, ThrowSnowballs);
  on(ClaimSnow, ClaimVouchers);
}
