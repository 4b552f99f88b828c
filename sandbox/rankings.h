#pragma once

#include "sandbox/Visit.h"

// A player's place in a ranking. `rewards` is the ranking's id in the table rankReward.
struct RankedPlace {
  std::string ranking;  // its name in the mail
  int32_t rewards, place;
};

void SendRankRewards(Visit& visit, const char* title, const std::vector<RankedPlace>& places);

// Returns how many weeks have ended since `week`, and sets `week` to the current week.
int32_t AdvanceWeek(const Player& player, int32_t& week);
