#pragma once

#include "protocol/contest.h"
#include "rules/ContestWeek.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"

namespace ContestPair {
enum : int32_t {
  Score = Paired::LeiTaiLocalScore,
  Attempts = Paired::LeiTaiAtkTimes,
  Applied = Paired::LeiTaiApply,
  Edition = Paired::LeiTaiFall
};
}
constexpr int32_t contestAttempts = 10;  // for each day

// An opponent in the weekly contest. So that the player can win, `level` may be below his real one.
struct ContestRival : wire::Message {
  int32_t id{}, level{};
  static const wire::Schema schema;
};

// The player's entry for one week's contest, with his heroes, opponents and results.
struct ContestEntry : wire::Message {
  int32_t week{};
  std::vector<int32_t> heroes;
  int32_t gamesPaid{};  // rounds won in the finals that he was paid for
  int32_t group{};      // the number of the group in which he competes
  // `isHonoured`: he has got his finalist's title. `isOver`: he has got all rewards.
  bool isHonoured{}, isOver{};
  int32_t pointsBefore{}, pointsWon{};  // when he signed up, and in the challenges since then
  std::vector<GameServerMessage::LeiTaiSaiFightInfo> matches;  // all matches of the finals so far
  std::vector<ContestRival> rivals;
  static const wire::Schema schema;
};

struct ContestBet : wire::Message {
  int32_t edition{};
  Maybe<GameServerMessage::LeiTaiSaiYaBaoInfo> info;
  bool isOver{};
  static const wire::Schema schema;
};

struct Contest : wire::Message {
  int32_t firstWeek{};  // the week of the first contest that he can look at
  int32_t shownWeek{};  // the week of the contest that he is looking at
  std::vector<ContestEntry> entries;
  std::vector<ContestBet> bets;
  static const wire::Schema schema;
};

// Returns the player's entry for the contest of the given week, or nullptr if he didn't enter.
ContestEntry* EntryOf(const Player& player, int32_t week);
// Returns the player's entry, or nullptr if he doesn't compete in this group.
ContestEntry* EntryFor(const Player& player, int32_t group, int32_t week);
// Returns the number of this week's contest. The client counts them separately for each player.
int32_t EditionAt(const Player& player, const ContestWeek& now);

struct Contender {
  Player player;
  int32_t score = 0;
};

std::vector<Contender> RankedOf(const Visit& visit, int32_t group, int32_t week, int32_t minute);

// Each of these functions registers the request handlers of one file. AnswerContest calls them all.
void AnswerChallenges(GameServer& server);
void AnswerFinals(GameServer& server);
