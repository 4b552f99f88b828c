#pragma once

#include "protocol/contest.h"
#include "rules/ContestWeek.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"

// What the files of the weekly contest share.

namespace ContestPair {
enum : int32_t {
  Score = Paired::LeiTaiLocalScore,
  Attempts = Paired::LeiTaiAtkTimes,
  Applied = Paired::LeiTaiApply,
  Edition = Paired::LeiTaiFall
};
}
constexpr int32_t contestAttempts = 10;  // of a day

// A rival of the player in the contest, as strong as he was at that level.
struct ContestRival : wire::Message {
  int32_t id{}, level{};
  static const wire::Schema schema;
};

// The player's entry for the contest of one week, with the heroes whom he has sent.
struct ContestEntry : wire::Message {
  int32_t week{};
  std::vector<int32_t> heroes;
  int32_t gamesPaid{};  // games won in the finals that he was paid for
  int32_t list{};
  bool isHonoured{}, isOver{};  // he has the title of the last sixteen, or all that he can get
  int32_t score{}, won{};       // his points when he signed up, and what challenges have added
  std::vector<GameServerMessage::LeiTaiSaiFightInfo> matches;  // of his finals, as far as fought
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
  int32_t firstWeek{};  // of the editions that he can look back to
  int32_t shownWeek{};  // of the one that he looks at
  std::vector<ContestEntry> entries;
  std::vector<ContestBet> bets;
  static const wire::Schema schema;
};

// The player's entry for that week; nullptr when he hasn't signed up, or not for that list.
ContestEntry* EntryOf(const Player& player, int32_t week);
ContestEntry* EntryFor(const Player& player, int32_t list, int32_t week);
int32_t EditionAt(const Player& player, const ContestWeek& now);

struct Contender {
  Player player;
  int32_t score = 0;
};

// The contenders of a list, the best first, as they stand at that minute of the week.
std::vector<Contender> RankedOf(const Visit& visit, int32_t list, int32_t week, int32_t minute);

// The parts of the topic.
void AnswerChallenges(GameServer& server);
void AnswerFinals(GameServer& server);
