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

constexpr size_t othersOnList = 23;

int32_t ListOf(const Player& player) {
  return ContestListOf(player.chars.at(0).mainData->lv);
}

std::vector<const Player*> OthersOn(GameServer& server, int32_t list) {
  return Listed(server, othersOnList, [=](const Player& each) { return ListOf(each) == list; });
}

// Chooses the player's opponents, and weakens those from other servers so that he can win.
std::vector<ContestRival> RivalsFor(const Visit& visit, int32_t list) {
  constexpr int64_t least = 50, step = 3;
  GameServer& server = visit.server;
  const int64_t strength = PowerOfParty(server.tables, visit.player);
  std::vector<ContestRival> rivals;
  for (const Player* other : OthersOn(server, list)) {
    const int32_t id = other->role->ActorID;
    const int64_t most = strength * (least + step * std::ssize(rivals)) / 100;
    int32_t level = other->chars.at(0).mainData->lv;
    if (id >= firstStranger) {
      // Find the highest level at which the opponent's party isn't too strong, or level 1.
      int32_t least = 1;
      while (least < level) {
        const int32_t middle = (least + level + 1) / 2;
        if (PowerOfParty(server.tables, AsHeWas(server, id, middle)) <= most)
          least = middle;
        else
          level = middle - 1;
      }
    }
    rivals.push_back({.id = id, .level = level});
  }
  return rivals;
}

// Returns the computer-controlled players of a contest group, and after them the real player if he
// takes part.
std::vector<Player> EntrantsOf(const Visit& visit, int32_t list, int32_t week) {
  const ContestEntry* entry = EntryFor(visit.player, list, week);
  std::vector<Player> entrants;
  if (entry && !entry->rivals.empty()) {
    for (const ContestRival& rival : entry->rivals)
      entrants.push_back(AsHeWas(visit.server, rival.id, rival.level));
    std::ranges::stable_sort(entrants, std::greater(),
                             [](const Player& each) { return each.props->Power; });
  } else {
    for (const Player* other : OthersOn(visit.server, list)) entrants.push_back(*other);
  }
  if (entry) entrants.push_back(WithHeroes(visit.player, entry->heroes));
  return entrants;
}

}  // namespace

// Ranks the players of a group by their points. While challenges are possible, computer-controlled
// players gain points at a steady rate.
std::vector<Contender> RankedOf(const Visit& visit, int32_t list, int32_t week, int32_t minute) {
  constexpr int32_t begins = ContestWeek::challengesBegin, ends = ContestWeek::challengesEnd;
  constexpr int32_t best = 140, step = 5;
  const ContestEntry* entry = EntryOf(visit.player, week);
  const int32_t start = entry ? entry->score : visit.Pair(Score);
  const int32_t fought = std::clamp(minute, begins, ends) - begins;
  std::vector<Contender> ranked;
  for (Player& entrant : EntrantsOf(visit, list, week)) {
    const bool isHe = entrant.role->ActorID == visit.player.role->ActorID;
    const int32_t most = best - step * int32_t(ranked.size());
    ranked.push_back(
        {std::move(entrant), start + (isHe ? entry->won : most * fought / (ends - begins))});
  }
  std::ranges::stable_sort(ranked, std::greater(), &Contender::score);
  return ranked;
}

namespace {

std::vector<LeiTaiSaiPaiHangBangInfo> Ranking(const Visit& visit, int32_t list) {
  const ContestWeek now(visit.server.now());
  std::vector<LeiTaiSaiPaiHangBangInfo> ranked;
  for (const Contender& each : RankedOf(visit, list, now.week, now.minute)) {
    ranked.push_back(About<LeiTaiSaiPaiHangBangInfo>(each.player));
    ranked.back().charIDs = HeroesOf(each.player);
    ranked.back().value = each.score;
    ranked.back().index = int32_t(ranked.size());
  }
  return ranked;
}

void TellEntry(const Visit& visit, TocLeiTaiSaiOP& reply) {
  const int32_t week = ContestWeek(visit.server.now()).week;
  const ContestEntry* entry = EntryOf(visit.player, week);
  reply.param = int32_t(othersOnList) + (entry ? 1 : 0);
  reply.charIDs = entry ? entry->heroes : std::vector<int32_t>();
}

void SignUp(Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP& reply) {
  constexpr int32_t isTooLate = 1682;
  const ContestWeek now(visit.server.now());
  if (!now.TakesEntries()) throw Refusal{isTooLate};
  if (!ListOf(visit.player) || EntryOf(visit.player, now.week)) throw Refusal{RET_FAIL};
  CheckHeroes(visit.player, ask.charIDs);
  visit.player.Of<Contest>().entries.push_back({.week = now.week,
                                                .heroes = ask.charIDs,
                                                .list = ListOf(visit.player),
                                                .score = visit.Pair(Score),
                                                .rivals = RivalsFor(visit, ListOf(visit.player))});
  visit.SetPair(Applied, 1);
  visit.SetPair(Attempts, contestAttempts);
  TellEntry(visit, reply);
}

void ChangeHeroes(Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP& reply) {
  const ContestWeek now(visit.server.now());
  ContestEntry* entry = EntryOf(visit.player, now.week);
  constexpr int32_t isTooLate = 1683;
  if (!entry || now.HasFinals()) throw Refusal{isTooLate};
  CheckHeroes(visit.player, ask.charIDs);
  entry->heroes = ask.charIDs;
  TellEntry(visit, reply);
}

TocFight Challenge(Visit& visit, TocLeiTaiSaiFight& reply) {
  const ContestWeek now(visit.server.now());
  ContestEntry* entry = EntryOf(visit.player, now.week);
  constexpr int32_t isOver = 1684;
  if (!entry || !now.HasChallenges()) throw Refusal{isOver};
  if (visit.Pair(Attempts) < 1) throw Refusal{RET_FIGHT_CHALLENGETIMESLIMIT};
  visit.AddToPair(Attempts, -1);
  std::vector<Player> entrants = EntrantsOf(visit, entry->list, now.week);
  const Player own = std::move(entrants.back());
  entrants.pop_back();
  const Player& rival = entrants.at(size_t(visit.server.dice.Draw(0, int32_t(entrants.size()))));
  reply.id02 = rival.role->ActorID;
  TocFight fight = visit.server.Duel(own, rival);
  const int32_t points = fight.IsSuccess ? pointsOfVictory : pointsOfDefeat;
  entry->won += points;
  visit.AddToPair(Score, points);
  constexpr int32_t chest = 4007, chance = 2500;
  if (visit.server.dice.CheckRate(chance))
    SendMail(visit, "擂台遗珍", "道友斗法之际，台边落下一只宝匣，无人认领。",
             {{.id = chest, .count = 1}});
  return fight;
}

}  // namespace

void AnswerChallenges(GameServer& server) {
  server.On(&TosLeiTaiSaiOP::type, ContestOp::SignUp, SignUp);
  server.On(&TosLeiTaiSaiOP::type, ContestOp::ChangeHeroes, ChangeHeroes);
  server.On(
      &TosLeiTaiSaiOP::type, ContestOp::AskForOwn,
      [](Visit& visit, const TosLeiTaiSaiOP&, TocLeiTaiSaiOP& reply) { TellEntry(visit, reply); });
  server.On([](Visit& visit, const TosGetLeiTaiSaiRankData&, TocGetLeiTaiSaiRankData& reply) {
    const ContestEntry* entry = EntryOf(visit.player, ContestWeek(visit.server.now()).week);
    if (entry) reply.type = entry->list;  // even if his level belongs to another group by now
    reply.paihangs = Ranking(visit, reply.type);
    visit.Push(TocLeiTaiSaiOP{.type = ContestOp::AskForOwn,
                              .charIDs = entry ? entry->heroes : std::vector<int32_t>(),
                              .isSuccess = true});
  });
  server.On(&TosLeiTaiSaiFight::type, ContestFight::Challenge,
            [](Visit& visit, const TosLeiTaiSaiFight&, TocLeiTaiSaiFight& reply) {
              reply.fightInfos = Challenge(visit, reply);
            });
}
