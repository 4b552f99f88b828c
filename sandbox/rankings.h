#pragma once

#include "sandbox/Visit.h"

// A player's place in a ranking. `rewards` is the id of the ranking in the table rankReward.
struct RankedPlace {
  std::string ranking;  // its name in the mail
  int32_t rewards, place;
};

// Sends the player one mail with the rewards for all these places. Sends none if they earn nothing.
void SendRankRewards(Visit& visit, const char* title, const std::vector<RankedPlace>& places);

// Returns how many weeks have ended since the player was here last, and sets `week` to the present
// one. Weeks begin on Mondays, with the new day. In a new player's first week it returns 0.
int32_t WeeksEnded(const Player& player, int32_t& week);
