#pragma once

#include <string>

#include "rules/ContestWeek.h"

ContestWeek ThisContestWeek();         // by the last heartbeat's time
std::string DayOfContest(int minute);  // such as 周一 (Monday)
int HourOfContest(int minute);         // the hour of that day

// Returns the group (1 to 4) for the player's level, or 0 if he can't take part.
int ContestList();
std::string ContestListName(int list);
// Saves the player's group when he signs up, because he stays in it after levelling up.
void KeepContestList(int list);
// Returns the group in which the player signed up, or else the one for his level.
int ContestListIn(int edition);
