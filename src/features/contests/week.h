#pragma once

#include <string>

#include "rules/ContestWeek.h"

ContestWeek ThisContestWeek();         // by the last heartbeat's time
std::string DayOfContest(int minute);  // such as 周一 (Monday)
int HourOfContest(int minute);         // the hour of that day

// Players of a similar level compete in the same list. Returns the list for the player's level, or
// 0 if he can't take part.
int ContestList();
std::string ContestListName(int list);
// Saves the list in which the player has signed up, because he stays in it when his level grows
// beyond it.
void KeepContestList(int list);
// Returns the list in which the player signed up for a contest. If he didn't sign up, returns the
// list for his level.
int ContestListIn(int edition);
