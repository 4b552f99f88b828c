#pragma once

#include <string>
#include <vector>

#include "protocol/operations.h"

namespace GameServerMessage {
struct MiaoHuiPaiHangBangInfo;
}

bool HasTicket();

// Returns the line with the dates of an activity, such as 1：活动时间：2026年1月5日到2026年1月10日.
std::string FairPeriod(int activityID);

// Requests the lantern riddles, and opens their page when the reply arrives.
void OpenRiddles();

// A ranking of the temple fair. The unit is written after each player's value.
struct FairRanking {
  const char *panel, *title, *unit;
  bool isContest = true;  // whether the player's own place is shown

  void Open(const std::vector<GameServerMessage::MiaoHuiPaiHangBangInfo>& infos) const;
};
