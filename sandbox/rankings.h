#pragma once

#include "sandbox/Visit.h"

// A place in a ranking, and the rows of the table that reward it.
struct RankedPlace {
  std::string ranking;  // as the mail calls it
  int32_t rewards, place;
};

// One mail with what these places earn. None for places that earn nothing.
void SendRankRewards(Visit& visit, const char* title, const std::vector<RankedPlace>& places);

// How many weeks have ended since he was here last; they begin on Mondays with the new day. Keeps
// the one that he is in. A new player's first week ends none.
int32_t WeeksEnded(const Player& player, int32_t& week);
