#pragma once

#include <string>

#include "rules/ContestWeek.h"

ContestWeek ThisContestWeek();         // as of the last heartbeat
std::string DayOfContest(int minute);  // 周一
int HourOfContest(int minute);         // of that day

// The list that the player is on, or 0 while he has none.
int ContestList();
std::string ContestListName(int list);
// Remembers the list for which the player has signed up: he stays on it even when he outgrows it.
void KeepContestList(int list);
int ContestListIn(int edition);  // by his level if he hadn't signed up
