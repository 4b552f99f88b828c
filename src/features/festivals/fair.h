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

// Both request what their page shows, and open the page when the server has sent it.
void OpenRiddles();
void OpenRace();

// A ranking of the temple fair. `unit` follows each player's result, such as 题 (riddles).
struct FairRanking {
  const char *panel, *title, *unit;
  bool isContest = true;  // whether the player's own rank is shown

  void Open(const std::vector<GameServerMessage::MiaoHuiPaiHangBangInfo>& infos) const;
};
