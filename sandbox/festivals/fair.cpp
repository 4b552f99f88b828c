#include <algorithm>
#include <numeric>

#include "config/calendar.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/RaceHours.h"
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
  RaceState = BullRace::pair,
  Snowballs = Paired::XueRenValue,
  SnowRewards = Paired::XueRenRewardTimes
};

void Rank(Visit& visit, const std::function<int32_t(const Player&)>& value, TocMiaoHuiOP& reply) {
  const auto add = [&](const Player& player) {
    if (const int32_t reached = value(player); reached > 0)
      reply.infos.push_back({.value = reached,
                             .name = player.props->ActorName,
                             .actorID = player.role->ActorID,
                             .actorKey = KeyOf(visit.server, player)});
  };
  add(visit.player);
  for (const Player& other : visit.server.Others()) add(other);
  std::ranges::stable_sort(reply.infos, std::greater(), &MiaoHuiPaiHangBangInfo::value);
  for (size_t i = 0; i < reply.infos.size(); ++i) reply.infos[i].index = int32_t(i) + 1;
}

// --- The street of lanterns ---

void AnswerStreet(GameServer& server) {
  server.On(
      &TosMiaoHuiOP::type, int32_t(SolveStage),
      [&server](Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
        const int32_t next = NextLanternStreet(visit.Pair(LastStage));
        if (ask.params.empty() || ask.params[0] != next || !server.tables.huadengDatas.Find(next))
          throw Refusal{RET_FAIL};
        visit.Take(Goods::fairTicket);
        visit.SetPair(LastStage, next);
        const int32_t size = server.tables.huadengDatas[next].stages.at(0);
        reply.items = {{.id = Goods::fairVoucher, .count = size - 1},
                       {.id = Goods::spiritTicket, .count = 2 * size}};
        visit.Give(reply.items);
      });
  server.On(&TosMiaoHuiOP::type, int32_t(RankStages),
            [](Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
              const Player* self = &visit.player;
              const int32_t own = visit.Pair(LastStage) % 1000;
              Rank(
                  visit,
                  [=](const Player& player) {
                    return &player == self ? own : std::min(LevelOf(player) / 6, 30);
                  },
                  reply);
            });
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
void HangUp(GameServer& server, std::vector<DengMiInfo>& lanterns) {
  constexpr size_t count = 12;
  std::vector<int32_t> all;
  for (const auto [id, row] : server.tables.dengmiDatas) all.push_back(id);
  lanterns.resize(std::min(count, all.size()));
  for (const DengMiInfo& lantern : lanterns) std::erase(all, lantern.id);
  for (size_t i = 0; i < lanterns.size(); ++i) {
    if (IsBeingSolved(lanterns[i], int32_t(server.now()))) continue;
    if (lanterns[i].id) all.push_back(lanterns[i].id);
    const auto drawn = all.begin() + server.dice.Draw(0, int(all.size()));
    lanterns[i] = {.index = int32_t(i), .id = *drawn};
    all.erase(drawn);
  }
}

// Returns the lanterns with their riddles. Computer-controlled players solve every third riddle.
std::vector<DengMiInfo>& RiddlesOf(GameServer& server) {
  constexpr int32_t round = secondsToNewRiddles, pause = 45;
  Riddles& riddles = server.World().Of<Riddles>();
  const int32_t now = int32_t(server.now()), second = now % round;
  if (std::exchange(riddles.round, now / round) != now / round) HangUp(server, riddles.lanterns);
  for (DengMiInfo& lantern : riddles.lanterns) {
    if (lantern.state == Grabbed && !IsBeingSolved(lantern, now)) {
      lantern.state = Free;
      lantern.name = lantern.actorKey = "";
    }
    const int32_t comes = pause * (lantern.index + 1);
    if (lantern.index % 3 != 1 || second < comes || lantern.state == Solved) continue;
    const Player& other =
        server.Others()[size_t(riddles.round + lantern.index) % server.Others().size()];
    if (lantern.state == Grabbed && lantern.actorKey != KeyOf(server, other)) continue;
    if (lantern.state == Free) lantern.startTime = now - (second - comes);
    lantern.state = second < comes + secondsForRiddle / 2 ? Grabbed : Solved;
    lantern.name = other.props->ActorName;
    lantern.actorKey = KeyOf(server, other);
  }
  return riddles.lanterns;
}

DengMiInfo& LanternFor(Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
  std::vector<DengMiInfo>& lanterns = RiddlesOf(visit.server);
  reply.dengmis = lanterns;
  return Find(lanterns, &DengMiInfo::index, ask.params.empty() ? -1 : ask.params[0], RET_FAIL);
}

void Grab(Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
  DengMiInfo& lantern = LanternFor(visit, ask, reply);
  const std::string key = KeyOf(visit.server, visit.player);
  const bool hasOne = std::ranges::any_of(reply.dengmis, [&](const DengMiInfo& each) {
    return each.state == Grabbed && each.actorKey == key;
  });
  if (lantern.state != Free || hasOne || visit.Pair(RiddlesToday) >= riddlesADay) throw Refusal{};
  visit.Pay(VQPROPTYPE_DIAMOND, priceOfRiddle);
  lantern.state = Grabbed;
  lantern.startTime = int32_t(visit.server.now());
  lantern.name = visit.player.props->ActorName;
  lantern.actorKey = key;
  reply.dengmis = RiddlesOf(visit.server);
}

void AnswerOne(Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
  DengMiInfo& lantern = LanternFor(visit, ask, reply);
  if (lantern.state != Grabbed || lantern.actorKey != KeyOf(visit.server, visit.player) ||
      ask.params.size() < 2)
    throw Refusal{};
  const DengMiData& row = visit.server.tables.dengmiDatas[lantern.id];
  // The table doesn't say which of the four answers is right. Instead, the answers are arranged so
  // that this can be calculated from the riddle's id.
  reply.bRight = ask.params[1] == row.id % 4 + 1;
  if (reply.bRight) {
    visit.Take(Goods::fairTicket);
    lantern.state = Solved;
    ++visit.player.Of<RiddleCount>().solved;
    CountToward(visit, Title::luckyCarp);
    visit.AddToPair(RiddlesToday);
    reply.items = {{.id = Goods::fairVoucher, .count = VouchersForRiddle(row.quality)}};
    for (const auto& [id, count] : Counted(row.items, row.nums))
      reply.items.push_back({.id = id, .count = count});
    visit.Give(reply.items);
  } else {
    lantern.state = Free;
    lantern.name = lantern.actorKey = "";
  }
  reply.dengmis = RiddlesOf(visit.server);
}

void AnswerRiddles(GameServer& server) {
  server.On(&TosMiaoHuiOP::type, int32_t(ListRiddles),
            [&server](Visit&, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
              reply.dengmis = RiddlesOf(server);
            });
  server.On(&TosMiaoHuiOP::type, int32_t(GrabRiddle), Grab);
  server.On(&TosMiaoHuiOP::type, int32_t(AnswerRiddle), AnswerOne);
  server.On(&TosMiaoHuiOP::type, int32_t(RankRiddles),
            [](Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
              const Player* self = &visit.player;
              const int32_t own = visit.player.Of<RiddleCount>().solved;
              Rank(
                  visit,
                  [=](const Player& player) {
                    return &player == self ? own : player.role->ActorID * 7 % 23;
                  },
                  reply);
            });
}

// --- The race ---

using BullRace::bulls, BullRace::segments;

// The player's bet on a bull in a race. `backed` is the time at which this race starts, or 0 if he
// hasn't bet. `told` is the start of the last race that the server has announced to the player.
struct Racing : wire::Message {
  int32_t backed{}, bull{};
  int32_t told{};
  static const wire::Schema schema;
};
MESSAGE(Racing, OPT(1, backed), OPT(2, bull), OPT(4, told));

RaceHours HoursAt(const GameServer& server) {
  return RaceHours(DateTime::InChina(server.now()));
}
int32_t LastRace(const GameServer& server) {
  return int32_t(server.now()) - HoursAt(server).SinceLast();
}
// Returns when the next race begins. While a race is running, returns when that race began.
int32_t NextRace(const GameServer& server) {
  const RaceHours hours = HoursAt(server);
  return int32_t(server.now()) +
         (hours.IsOn() ? -hours.SinceStart() : hours.ToNext() + RaceHours::preparation);
}

// How long each bull takes for each tenth of the race, in tenths of a second.
struct RaceTimes {
  explicit RaceTimes(int32_t start) {
    Dice dice{uint32_t(start)};
    const int32_t winner = dice.Draw(1, bulls + 1);
    for (int32_t bull = 1; bull <= bulls; ++bull) {
      const int32_t total = 640 + (bull == winner ? 0 : dice.Draw(4, 22));
      std::vector<int32_t> times;
      for (int segment = 0; segment < segments; ++segment) times.push_back(dice.Draw(60, 80));
      const int32_t sum = std::accumulate(times.begin(), times.end(), 0);
      for (int32_t& time : times) time = time * total / sum;
      times.back() += total - std::accumulate(times.begin(), times.end(), 0);
      all.insert(all.end(), times.begin(), times.end());
      if (bull == winner) seconds = total / 10;
    }
    this->winner = winner;
  }

  std::vector<int32_t> all;
  int32_t winner = 0, seconds = 0;
};

// Announces the start of a race to a player who has bet on it, and later mails his prize.
void FollowRace(Visit& visit) {
  constexpr int32_t stillNews = 60;
  const int32_t now = int32_t(visit.server.now()), start = LastRace(visit.server);
  Racing& racing = visit.player.Of<Racing>();
  if (now < start + stillNews && racing.told != start && racing.backed == start) {
    racing.told = start;
    visit.Push(TocMiaoHuiOP{.type = RaceStarts, .bSuccess = true, .results = RaceTimes(start).all});
  }
  if (!racing.backed || now < racing.backed) return;
  const RaceTimes race(racing.backed);
  if (now < racing.backed + race.seconds) return;
  racing.backed = 0;
  if (visit.Pair(RaceState) == racing.bull)
    visit.SetPair(RaceState, BullRace::raced);  // unless a new day has reset it
  if (race.winner != racing.bull) return;
  CountToward(visit, Title::goodEyeForBulls);
  SendMail(visit, "金牛快跑",
           "道友慧眼识牛，您支持的金牛夺得头名！\n奖品随信奉上，牛已经去吃草了。",
           {{.id = Goods::fairVoucher, .count = 5}, {.id = 4003, .count = 2}});
}

void AnswerRace(GameServer& server) {
  server.AfterAnswers(FollowRace);
  server.On(&TosMiaoHuiOP::type, int32_t(BackBull),
            [&server](Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP&) {
              const int32_t bull = ask.params.empty() ? 0 : ask.params[0];
              if (bull < 1 || bull > bulls || visit.Pair(RaceState) || HoursAt(server).IsOn())
                throw Refusal{RET_FAIL};
              visit.Take(Goods::fairTicket);
              Racing& racing = visit.player.Of<Racing>();
              racing.backed = NextRace(server);
              racing.bull = bull;
              visit.SetPair(RaceState, bull);
            });
  server.On(&TosMiaoHuiOP::type, int32_t(ListBackers),
            [&server](Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
              const auto add = [&](const Player& player, int32_t bull) {
                reply.infos.push_back({.index = int32_t(reply.infos.size()) + 1,
                                       .value = bull,
                                       .name = player.props->ActorName,
                                       .actorID = player.role->ActorID,
                                       .actorKey = KeyOf(visit.server, player)});
              };
              const int32_t race = NextRace(server);
              for (const Player& other : server.Others())
                if (const int32_t mood = (other.role->ActorID * 31 + race / 900) % 5; mood < bulls)
                  add(other, mood + 1);
              const Racing& racing = visit.player.Of<Racing>();
              if (racing.backed == race) add(visit.player, racing.bull);
            });
  server.On(&TosMiaoHuiOP::type, int32_t(WatchRace),
            [&server](Visit&, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
              reply.results = RaceTimes(LastRace(server)).all;
            });
}

// --- The snowmen ---

struct Snow : wire::Message {
  int32_t day{};
  std::vector<int32_t> thrown, yesterday;  // how many snowballs players have thrown at each snowman
  static const wire::Schema schema;
};
MESSAGE(Snow, OPT(1, day), REP(2, thrown), REP(3, yesterday));

// Returns how many snowballs the computer-controlled players have thrown at one of the two snowmen.
// Both snowmen get nearly the same number, so that the real player decides which one wins.
int32_t ThrownByOthers(int32_t day, size_t which, int32_t seconds) {
  return seconds / 60 * 3 + seconds / 1440 * ((day + int32_t(which)) % 2);
}

struct SnowProgress {
  int32_t today[2], yesterday[2];
};

SnowProgress SnowOf(GameServer& server) {
  constexpr int32_t day = 24 * 3600;
  const int32_t today = DayOf(server.now()), second = int32_t(server.now() - DawnOf(today));
  Snow& snow = server.World().Of<Snow>();
  if (snow.day != today) {
    const bool wasHere = snow.day == today - 1;  // otherwise no player has thrown any yesterday
    snow.yesterday.assign(2, 0);
    for (size_t which = 0; which < 2 && snow.day; ++which)
      snow.yesterday[which] =
          (wasHere ? snow.thrown[which] : 0) + ThrownByOthers(today - 1, which, day);
    snow.thrown.assign(2, 0);
    snow.day = today;
  }
  SnowProgress progress;
  for (size_t which = 0; which < 2; ++which) {
    progress.today[which] = snow.thrown[which] + ThrownByOthers(today, which, second);
    progress.yesterday[which] = snow.yesterday[which];
  }
  return progress;
}

// Returns how many snowballs players have thrown at each of the two snowmen, today and yesterday.
// Also returns the boss for the player's level, a snow monster.
XueRenInfo SnowmenOf(Visit& visit) {
  constexpr int32_t smallest = 18001;
  const int32_t level = LevelOf(visit.player), monster = smallest + (level >= 70) + (level >= 110);
  const SnowProgress progress = SnowOf(visit.server);
  return {.Value01 = progress.today[0],
          .Value02 = progress.today[1],
          .ZuoTianValue01 = progress.yesterday[0],
          .ZuoTianValue02 = progress.yesterday[1],
          .BossID = monster,
          .curHp = SharedBossFor(visit.server, visit.player, monster).leftHP};
}

void AnswerSnowmen(GameServer& server) {
  server.On(&TosMiaoHuiOP::type, int32_t(ShowSnowmen),
            [](Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
              reply.xueren = SnowmenOf(visit);
            });
  server.On(&TosMiaoHuiOP::type, int32_t(ThrowSnow),
            [&server](Visit& visit, const TosMiaoHuiOP& ask, TocMiaoHuiOP& reply) {
              if (ask.params.size() < 2 || ask.params[0] < 1 || ask.params[0] > 2 ||
                  ask.params[1] < 1 || ask.params[1] > mostSnowballsAtOnce)
                throw Refusal{RET_FAIL};
              SnowOf(server);
              visit.Take(Goods::snowball, ask.params[1]);
              server.World().Of<Snow>().thrown[size_t(ask.params[0]) - 1] += ask.params[1];
              visit.AddToPair(Snowballs, ask.params[1]);
              CountToward(visit, Title::strongArm, ask.params[1]);
              reply.xueren = SnowmenOf(visit);
            });
  server.On(&TosMiaoHuiOP::type, int32_t(ClaimSnow),
            [](Visit& visit, const TosMiaoHuiOP&, TocMiaoHuiOP& reply) {
              if (visit.Pair(Snowballs) / snowballsOfReward <= visit.Pair(SnowRewards))
                throw Refusal{RET_FAIL};
              visit.Take(Goods::fairTicket);
              visit.AddToPair(SnowRewards);
              reply.items = {{.id = Goods::fairVoucher, .count = vouchersForSnow}};
              visit.Give(reply.items);
              reply.xueren = SnowmenOf(visit);
            });
}

}  // namespace

int32_t SnowmanBonus(GameServer& server, Snowman which) {
  const auto [first, second] = SnowOf(server).yesterday;
  return BonusOf(which, first, second);
}

void AnswerFair(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    player.SetPair(LastStage, 0);
    if (progress == Progress::Beginner) return;
    Bring(player, Goods::fairTicket, 20);
    Bring(player, Goods::snowball, 60);
  });
  server.AtNewDay([&server](Player& player) {
    player.SetPair(RiddlesToday, 0);
    // The player can bet on one race a day. When a new day begins, he can bet again, unless the
    // race of his last bet hasn't started yet.
    if (player.Of<Racing>().backed <= server.now()) player.SetPair(RaceState, 0);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushPairs({LastStage, RiddlesToday, RaceState, Snowballs, SnowRewards});
  });
  AnswerStreet(server);
  AnswerRiddles(server);
  AnswerRace(server);
  AnswerSnowmen(server);
}
