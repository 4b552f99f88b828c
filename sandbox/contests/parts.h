#pragma once

#include "protocol/contest.h"
#include "rules/ContestWeek.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"

// Declarations for the files about the weekly contest. Players compete in groups by their level.
// The code calls a group a list.

namespace ContestPair {
enum : int32_t {
  Score = Paired::LeiTaiLocalScore,
  Attempts = Paired::LeiTaiAtkTimes,
  Applied = Paired::LeiTaiApply,
  Edition = Paired::LeiTaiFall
};
}
constexpr int32_t contestAttempts = 10;  // for each day

// An opponent of the player in the contest. Some of them get a lower level there, so that they
// aren't too strong for him.
struct ContestRival : wire::Message {
  int32_t id{}, level{};
  static const wire::Schema schema;
};

// What is saved when the player signs up for the contest of one week: his heroes, his opponents and
// his results.
struct ContestEntry : wire::Message {
  int32_t week{};
  std::vector<int32_t> heroes;
  int32_t gamesPaid{};  // rounds won in the finals that he was paid for
  int32_t list{};
  // `isHonoured` means that he has got the title of a finalist, and `isOver` that this contest
  // can't bring him anything more.
  bool isHonoured{}, isOver{};
  int32_t score{}, won{};  // his points when he signed up, and those won in challenges
  std::vector<GameServerMessage::LeiTaiSaiFightInfo> matches;  // his matches in the finals so far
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

// EntryOf returns the player's entry for the contest of a week, or nullptr if he hasn't signed up.
// EntryFor also returns nullptr if he has signed up for another group than `list`.
ContestEntry* EntryOf(const Player& player, int32_t week);
ContestEntry* EntryFor(const Player& player, int32_t list, int32_t week);
int32_t EditionAt(const Player& player, const ContestWeek& now);

struct Contender {
  Player player;
  int32_t score = 0;
};

// Returns the players of a group with their scores, the best first. `minute` is the time since the
// beginning of the week.
std::vector<Contender> RankedOf(const Visit& visit, int32_t list, int32_t week, int32_t minute);

// Each of these functions registers the request handlers of one file. AnswerContest calls them all.
void AnswerChallenges(GameServer& server);
void AnswerFinals(GameServer& server);
