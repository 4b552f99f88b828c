/*
 * Sets up a player's contest record when he starts, and derives three values from it on each new
 * day, which are pushed at login. The finals look up his entry for a week here.
 */
#include <algorithm>

#include "protocol/describe.h"
#include "sandbox/contests/parts.h"

MESSAGE(ContestRival, REQ(1, id), REQ(2, level));
// `matches` is indexed by match number: the finals append to it stage by stage, so its order must
// stay.
MESSAGE(ContestEntry, REQ(1, week), REP(2, heroes), OPT(3, gamesPaid), OPT(4, group),
        OPT(5, isHonoured), OPT(6, isOver), OPT(7, pointsBefore), OPT(8, pointsWon),
        REP(9, matches), REP(10, rivals));
MESSAGE(ContestBet, REQ(1, edition), OPT(2, info), OPT(3, isOver));
MESSAGE(Contest, OPT(1, firstWeek), REP(2, entries), REP(3, bets), OPT(4, shownWeek));

// The pointer leads into the `entries` vector, so adding an entry can make it dangle.
ContestEntry* EntryOf(const Player& player, int32_t week) {
  std::vector<ContestEntry>& entries = player.Of<Contest>().entries;
  const auto entry = std::ranges::find(entries, week, &ContestEntry::week);
  return entry == entries.end() ? nullptr : &*entry;
}

ContestEntry* EntryFor(const Player& player, int32_t group, int32_t week) {
  ContestEntry* entry = EntryOf(player, week);
  return entry && entry->group == group ? entry : nullptr;
}

int32_t EditionAt(const Player& player, const ContestWeek& now) {
  return std::max(now.week - player.Of<Contest>().firstWeek, 0);
}

// Registers all that the server does about the weekly contest.
void AnswerContest(GameServer& server) {
  using namespace ContestPair;
  server.AtStart([&server](Player& player, Progress) {
    constexpr int32_t pastContests = 2;  // a new player can already look at their finals
    // Bets store editions counted from this week, so it must stay fixed. Starting in week 10 gives
    // 8, and week 10 is edition 2.
    player.Of<Contest>().firstWeek = ContestWeek(server.now()).week - pastContests;
  });
  server.AtNewDay([&server](Player& player) {
    const ContestWeek now(server.now());
    const bool hasEntered = EntryOf(player, now.week);
    player.SetValue(Edition, EditionAt(player, now));
    player.SetValue(Applied, hasEntered);
    // Unused attempts don't carry over to the next day.
    player.SetValue(Attempts, hasEntered ? contestAttempts : 0);
  });
  server.AtLogin([](Visit& visit) { visit.PushValues({Edition, Applied, Attempts}); });
  AnswerChallenges(server);
  AnswerFinals(server);
}
