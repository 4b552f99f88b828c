#pragma once

#include "sandbox/Visit.h"

// A player's place in a ranking, for his reward. `rewards` is the id of the ranking in the table
// rankReward.
struct RankedPlace {
  std::string ranking;  // its name in the mail
  int32_t rewards, place;
};

// Sends the player one mail with the rewards for all his places in these rankings. If there are no
// rewards for them, he gets no mail.
void SendRankRewards(Visit& visit, const char* title, const std::vector<RankedPlace>& places);

// Returns how many weeks have ended since the week `week`, and sets it to the present one. Weeks
// begin on Mondays at six in the morning. In a new player's first week it returns 0.
int32_t WeeksEnded(const Player& player, int32_t& week);
