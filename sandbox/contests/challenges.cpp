#include <algorithm>

#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/contest.h"
#include "sandbox/contests/parts.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"
#include "sandbox/social/people.h"

using namespace GameServerMessage;
using namespace QuorinProto;
using namespace ContestPair;

namespace {

constexpr size_t othersInGroup = 23;
constexpr int32_t errorEntriesClosed = 1682, errorHeroesFixed = 1683, errorChallengesOver = 1684;

int32_t GroupOf(const Player& player) {
  return ContestListOf(player.chars.at(0).mainData->lv);
}

std::vector<const Player*> OthersIn(GameServer& server, int32_t group) {
  return Listed(server, othersInGroup, [=](const Player& each) { return GroupOf(each) == group; });
}

// Returns the highest level, up to `highest`, at which the party of this computer-controlled player
// has no more than `power`. Returns 1 if he is stronger at all levels.
int32_t LevelWithPower(GameServer& server, int32_t id, int32_t highest, int64_t power) {
  int32_t lowest = 1;
  while (lowest < highest) {
    const int32_t middle = (lowest + highest + 1) / 2;
    if (PowerOfParty(server.tables, AsHeWas(server, id, middle)) <= power)
      lowest = middle;
    else
      highest = middle - 1;
  }
  return lowest;
}

// Chooses the player's opponents. So that he can win, those from other servers are weakened: their
// power is limited to a part of his own, which rises from each opponent to the next.
std::vector<ContestRival> RivalsFor(const Visit& visit, int32_t group) {
  constexpr int64_t percentOfFirst = 50, percentMore = 3;
  GameServer& server = visit.server;
  const int64_t ownPower = PowerOfParty(server.tables, visit.player);
  std::vector<ContestRival> rivals;
  for (const Player* other : OthersIn(server, group)) {
    const int32_t id = other->role->ActorID;
    int32_t level = other->chars.at(0).mainData->lv;
    const int64_t percent = percentOfFirst + percentMore * std::ssize(rivals);
    const bool isFromOtherServer = id >= firstStranger;
    if (isFromOtherServer) level = LevelWithPower(server, id, level, ownPower * percent / 100);
    rivals.push_back({.id = id, .level = level});
  }
  return rivals;
}

// Returns the computer-controlled players of a contest group, the strongest first. If the player
// competes there himself, they are as strong as they were when he signed up.
std::vector<Player> RivalsIn(const Visit& visit, int32_t group, int32_t week) {
  std::vector<Player> rivals;
  const ContestEntry* entry = EntryFor(visit.player, group, week);
  if (!entry || entry->rivals.empty()) {
    for (const Player* other : OthersIn(visit.server, group)) rivals.push_back(*other);
    return rivals;  // OthersIn has sorted them
  }
  for (const ContestRival& rival : entry->rivals)
    rivals.push_back(AsHeWas(visit.server, rival.id, rival.level));
  std::ranges::stable_sort(rivals, std::greater(),
                           [](const Player& rival) { return rival.props->Power; });
  return rivals;
}

// Returns the points that a computer-controlled player has won this week up to `minute`. He wins
// them at a steady rate while challenges are possible. `strongerOnes` is how many are stronger.
int32_t PointsOfRival(int32_t strongerOnes, int32_t minute) {
  constexpr int32_t begin = ContestWeek::challengesBegin, end = ContestWeek::challengesEnd;
  constexpr int32_t pointsOfStrongest = 140, fewerForNext = 5;
  const int32_t pointsAtEnd = pointsOfStrongest - fewerForNext * strongerOnes;
  return pointsAtEnd * (std::clamp(minute, begin, end) - begin) / (end - begin);
}

}  // namespace

// Ranks the players of a group by their points, `minute` minutes after the beginning of the week.
std::vector<Contender> RankedOf(const Visit& visit, int32_t group, int32_t week, int32_t minute) {
  // The others begin with the player's points of earlier weeks, so that only this week decides.
  const ContestEntry* entry = EntryOf(visit.player, week);
  const int32_t pointsBefore = entry ? entry->pointsBefore : visit.ValueOf(Score);
  std::vector<Contender> ranked;
  for (Player& rival : RivalsIn(visit, group, week)) {
    const int32_t pointsWon = PointsOfRival(int32_t(ranked.size()), minute);
    ranked.push_back({std::move(rival), pointsBefore + pointsWon});
  }
  if (entry && entry->group == group)
    ranked.push_back({WithHeroes(visit.player, entry->heroes), pointsBefore + entry->pointsWon});
  std::ranges::stable_sort(ranked, std::greater(), &Contender::score);
  return ranked;
}

namespace {

// Returns the present ranking of a group in this week's contest.
std::vector<LeiTaiSaiPaiHangBangInfo> Ranking(const Visit& visit, int32_t group) {
  const ContestWeek now(visit.server.now());
  std::vector<LeiTaiSaiPaiHangBangInfo> ranked;
  for (const Contender& each : RankedOf(visit, group, now.week, now.minute)) {
    ranked.push_back(About<LeiTaiSaiPaiHangBangInfo>(each.player));
    ranked.back().charIDs = HeroesOf(each.player);
    ranked.back().value = each.score;
    ranked.back().index = int32_t(ranked.size());
  }
  return ranked;
}

// Tells the client how many players the contest has in his group, and which heroes he has entered.
void TellEntry(Visit& visit, const TosLeiTaiSaiOP&, TocLeiTaiSaiOP& reply) {
  const ContestEntry* entry = EntryOf(visit.player, ContestWeek(visit.server.now()).week);
  reply.param = int32_t(othersInGroup) + (entry ? 1 : 0);
  reply.charIDs = entry ? entry->heroes : std::vector<int32_t>();
}

// The player enters three heroes for the contest of this week. His opponents are chosen now.
void SignUp(Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP& reply) {
  const ContestWeek now(visit.server.now());
  const int32_t group = GroupOf(visit.player);
  if (!now.TakesEntries()) throw Refusal{errorEntriesClosed};
  if (!group || EntryOf(visit.player, now.week)) throw Refusal{RET_FAIL};
  CheckHeroes(visit.player, ask.charIDs);
  visit.player.Of<Contest>().entries.push_back({.week = now.week,
                                                .heroes = ask.charIDs,
                                                .group = group,
                                                .pointsBefore = visit.ValueOf(Score),
                                                .rivals = RivalsFor(visit, group)});
  visit.SetValue(Applied, 1);
  visit.SetValue(Attempts, contestAttempts);
  TellEntry(visit, ask, reply);
}

// The player enters other heroes for this week's contest, until its finals begin.
void ChangeHeroes(Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP& reply) {
  const ContestWeek now(visit.server.now());
  ContestEntry* entry = EntryOf(visit.player, now.week);
  if (!entry || now.HasFinals()) throw Refusal{errorHeroesFixed};
  CheckHeroes(visit.player, ask.charIDs);
  entry->heroes = ask.charIDs;
  TellEntry(visit, ask, reply);
}

// After a quarter of his fights, the player gets a chest.
void MaySendChest(Visit& visit) {
  constexpr int32_t chest = 4007, chance = 2500;  // in 1/10000
  if (visit.server.dice.CheckRate(chance))
    SendMail(visit, "擂台遗珍", "道友斗法之际，台边落下一只宝匣，无人认领。",
             {{.id = chest, .count = 1}});
}

// The player fights against a random opponent. There are always computer-controlled ones.
void FightRival(Visit& visit, const TosLeiTaiSaiFight&, TocLeiTaiSaiFight& reply) {
  const ContestWeek now(visit.server.now());
  ContestEntry* entry = EntryOf(visit.player, now.week);
  if (!entry || !now.HasChallenges()) throw Refusal{errorChallengesOver};
  if (visit.ValueOf(Attempts) < 1) throw Refusal{RET_FIGHT_CHALLENGETIMESLIMIT};
  visit.AddToValue(Attempts, -1);
  const std::vector<Player> rivals = RivalsIn(visit, entry->group, now.week);
  const Player& rival = rivals.at(size_t(visit.server.dice.Draw(0, int32_t(rivals.size()))));
  reply.id02 = rival.role->ActorID;
  reply.fightInfos = visit.server.Duel(WithHeroes(visit.player, entry->heroes), rival);
  const int32_t points = reply.fightInfos->IsSuccess ? pointsOfVictory : pointsOfDefeat;
  entry->pointsWon += points;
  visit.AddToValue(Score, points);
  MaySendChest(visit);
}

// Shows the ranking of a group in this week's contest. A player who competes sees his own group,
// even if his level belongs to another one by now.
void ShowRanking(Visit& visit, const TosGetLeiTaiSaiRankData& ask, TocGetLeiTaiSaiRankData& reply) {
  const ContestEntry* entry = EntryOf(visit.player, ContestWeek(visit.server.now()).week);
  reply.type = entry ? entry->group : ask.type;
  reply.paihangs = Ranking(visit, reply.type);
  // The page of the ranking also shows the heroes whom he has entered.
  visit.Push(TocLeiTaiSaiOP{.type = ContestOp::AskForOwn,
                            .charIDs = entry ? entry->heroes : std::vector<int32_t>(),
                            .isSuccess = true});
}

}  // namespace

// Registers all that the server does about the challenges of the weekly contest.
void AnswerChallenges(GameServer& server) {
  server.On(&TosLeiTaiSaiOP::type, ContestOp::SignUp, SignUp);
  server.On(&TosLeiTaiSaiOP::type, ContestOp::ChangeHeroes, ChangeHeroes);
  server.On(&TosLeiTaiSaiOP::type, ContestOp::AskForOwn, TellEntry);
  server.On(ShowRanking);
  server.On(&TosLeiTaiSaiFight::type, ContestFight::Challenge, FightRival);
}
