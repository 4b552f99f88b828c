#pragma once

#include <string>

#include "rules/ContestWeek.h"

ContestWeek ThisContestWeek();         // by the last heartbeat's time
std::string DayOfContest(int minute);  // such as 周一 (Monday)
int HourOfContest(int minute);         // the hour of that day

// Returns the weekly contest's group (1 to 4) for the player's level, or 0 if he can't take part.
int ContestList();
std::string ContestListName(int list);
// Saves the group for which the player signs up. He stays in it even if his level rises.
void KeepContestList(int list);
// Returns the group for which the player signed up in that contest, or else the one for his level.
int ContestListIn(int edition);
