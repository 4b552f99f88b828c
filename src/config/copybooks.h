#pragma once

#include <algorithm>

#include "config/trial.h"

// In the copybook event, each copybook (zitie) shows a Chinese character. The player lights its ten
// points one by one, which strengthens his characters. Bonuses always count ten points, although
// the table has a column for their number (singleMaxValue).
constexpr int pointsOfCopybook = 10;

// Returns how many points the player must light to complete all copybooks of a page.
inline int PointsOf(const TianShuQiTanData& page) {
  return page.zitieMaxNum * page.singleMaxValue;
}

// Returns whether a page strengthens the whole party. The other pages only strengthen partners.
inline bool IsForWholeParty(const TianShuQiTanData& page) {
  return page.addProType == 1;
}

// Returns how much a page of copybooks increases stats after the player has lit this many points.
// For a stat whose factor in proNumArr is 10, the result is in percent. Every ten points are a
// level. After the last level of the table the levels begin again, and their rates add up.
inline int CopybookRate(const TianShuQiTanData& page, int points) {
  const auto& rates = page.zitieProRateArr;
  const int levels = static_cast<int>(rates.size());
  int rate = 0;
  for (int level = std::max(points / pointsOfCopybook, 1); levels > 0 && level > 0; level -= levels)
    rate += rates[static_cast<size_t>(std::min(level, levels)) - 1];
  return rate;
}
