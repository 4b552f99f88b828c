#pragma once

#include <string>

#include "rules/ContestWeek.h"

ContestWeek ThisContestWeek();         // by the last heartbeat's time
std::string DayOfContest(int minute);  // such as 周一 (Monday)
int HourOfContest(int minute);         // the hour of that day

// The weekly contest has four groups for different levels. Returns the group (1 to 4) for the
// player's level, or 0 if he can't take part.
int ContestList();
std::string ContestListName(int list);
// Call this when the player signs up for the contest. It saves his group (`list`), because he stays
// in it even if his level rises.
void KeepContestList(int list);
// Players of different levels compete in different groups. Returns the player's group in the
// contest with the number `edition`, or the group for his level if he hasn't signed up for that
// contest.
int ContestListIn(int edition);
