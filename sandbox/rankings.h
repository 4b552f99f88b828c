#pragma once

#include "sandbox/Visit.h"

// A place in a ranking, and the rows of the table that reward it.
struct RankedPlace {
  std::string ranking;  // as the mail calls it
  int32_t rewards, place;
};

// Sends one mail with the rewards of all these places, or none when they earn nothing.
void SendRankRewards(Visit& visit, const char* title, const std::vector<RankedPlace>& places);

// Returns how many weeks have ended since the player was here last, and sets `week` to the present
// one. Weeks begin on Mondays, with the new day. In a new player's first week it returns 0.
int32_t WeeksEnded(const Player& player, int32_t& week);
