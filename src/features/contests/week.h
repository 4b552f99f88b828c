#pragma once

#include <string>

#include "rules/ContestWeek.h"

ContestWeek ThisContestWeek();         // by the last heartbeat's time
std::string DayOfContest(int minute);  // such as 周一 (Monday)
int HourOfContest(int minute);         // the hour of that day

// Players are divided by level into four lists, which compete separately. Returns the list for the
// player's level, from 1 to 4, or 0 if he can't take part.
int ContestList();
std::string ContestListName(int list);
// Saves in which list the player competes when he signs up for the contest, because he stays in
// this list when his level grows.
void KeepContestList(int list);
// Returns the list (group of players with similar levels) in which the player signed up for this
// contest. If he didn't sign up, returns the list for his level.
int ContestListIn(int edition);
