#pragma once

#include <string>

#include "rules/ContestWeek.h"

ContestWeek ThisContestWeek();         // by the last heartbeat's time
std::string DayOfContest(int minute);  // such as 周一 (Monday)
int HourOfContest(int minute);         // the hour of that day

// Returns the list for the player's level, or 0 if he can't take part.
int ContestList();
std::string ContestListName(int list);
// Saves the list in which the player has signed up, because he stays in it when his level grows
// beyond it.
void KeepContestList(int list);
// Returns the list that was saved for a contest, or the one for the player's level if there is
// none.
int ContestListIn(int edition);
