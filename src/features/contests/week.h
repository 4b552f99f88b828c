#pragma once

#include <string>

#include "rules/ContestWeek.h"

ContestWeek ThisContestWeek();         // as of the last heartbeat
std::string DayOfContest(int minute);  // 周一
int HourOfContest(int minute);         // of that day

// The list that the player is on, or 0 while he has none.
int ContestList();
std::string ContestListName(int list);
// Who has signed up belongs to that list of the edition, also when he outgrows it.
void KeepContestList(int list);
int ContestListIn(int edition);  // the list by his level where he wasn't
