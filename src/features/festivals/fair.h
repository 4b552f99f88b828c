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

// Opens the riddles, from their booth on the map.
void OpenRiddles();

// A ranking of the fair, with ten players to a page. The unit follows each value.
struct FairRanking {
  const char *panel, *title, *unit;
  bool isContest = true;  // shows the player's own place, too

  void Open(const std::vector<GameServerMessage::MiaoHuiPaiHangBangInfo>& infos) const;
};
