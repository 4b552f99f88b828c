#pragma once

#include <algorithm>

#include "config/trial.h"

// How many points fill the Chinese character of a copybook (zitie) with colour. Bonuses count
// with this number, and not with singleMaxValue from the table.
constexpr int pointsOfCopybook = 10;

// Returns how many points the player needs to fill all Chinese characters on a page with colour.
inline int PointsOf(const TianShuQiTanData& page) {
  return page.zitieMaxNum * page.singleMaxValue;
}

// Returns whether the bonus for this page strengthens the whole party, and not only the partners.
inline bool IsForWholeParty(const TianShuQiTanData& page) {
  return page.addProType == 1;
}

// Returns the bonus, in percent, for all Chinese characters that the player has coloured on a page.
// If there are none yet, returns the bonus for the first one, so that the page can show it.
inline int CopybookRate(const TianShuQiTanData& page, int points) {
  const auto& totals = page.zitieProRateArr;  // the bonus for one character, for two together, ...
  if (totals.empty()) return 0;
  const int coloured = std::max(points / pointsOfCopybook, 1);
  // With five totals, for example, seven characters get the bonus for five and the bonus for two.
  const int perRound = static_cast<int>(totals.size());
  const int fullRounds = coloured / perRound, rest = coloured % perRound;
  return fullRounds * totals.back() + (rest > 0 ? totals[rest - 1] : 0);
}
