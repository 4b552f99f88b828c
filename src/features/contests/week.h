#pragma once

#include <string>

#include "core/DateTime.h"

// What the contest of the week is at, by the clocks of China. It begins on Monday at six.
class ContestWeek {
 public:
  explicit ContestWeek(const DateTime& now);
  static ContestWeek Now();  // as of the last heartbeat

  bool TakesEntries() const { return hours < entriesEnd; }
  bool HasChallenges() const { return hours >= challengesBegin && hours < challengesEnd; }
  bool HasFinals() const { return hours >= challengesEnd; }

  // In seconds of the server.
  int EntriesEnd() const { return SecondsAt(entriesEnd); }
  int ChallengesEnd() const { return SecondsAt(challengesEnd); }

 private:
  static constexpr int entriesEnd = 4 * 24 + 6;   // Friday at noon
  static constexpr int challengesBegin = 2 * 24;  // Wednesday at six
  static constexpr int challengesEnd = 5 * 24;    // Saturday at six
  int SecondsAt(int hoursLater) const;

  int64_t begin;  // on China's clocks
  int hours;      // since then
};

// Each thirty levels have a list of their own: the player's, or 0 while he has none.
int ContestList();
std::string ContestListName(int list);
// Who has signed up belongs to that list of the edition, also when he outgrows it.
void KeepContestList(int list);
int ContestListIn(int edition);  // the list by his level where he wasn't
