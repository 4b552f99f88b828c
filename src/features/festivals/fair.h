#pragma once

#include <string>
#include <vector>

#include "protocol/operations.h"

namespace GameServerMessage {
struct MiaoHuiPaiHangBangInfo;
}

bool HasTicket();

// The line that pages of the fair begin with.
std::string FairPeriod(int activityID);

// The riddles hang at a booth of the map.
void OpenRiddles();

// Players of the fair, ten to a page. The unit follows each value.
struct FairRanking {
  const char *panel, *title, *unit;
  bool isContest = true;  // the player's own place matters

  void Open(const std::vector<GameServerMessage::MiaoHuiPaiHangBangInfo>& infos) const;
};
