#pragma once

#include <algorithm>

#include "config/trial.h"

// In the copybook event, the player completes the copybooks on a page point by point, which
// strengthens his characters. Each copybook has ten points, whatever the page's singleMaxValue is.
constexpr int pointsOfCopybook = 10;

// Returns how many points complete all copybooks of a page.
inline int PointsOf(const TianShuQiTanData& page) {
  return page.zitieMaxNum * page.singleMaxValue;
}

// Returns whether a page strengthens the whole party. The other pages only strengthen partners.
inline bool IsForWholeParty(const TianShuQiTanData& page) {
  return page.addProType == 1;
}

// Returns the bonus of a page on which the player has reached this many points: in percent for a
// stat whose factor in proNumArr is 10. Every ten points are a level. After the last level of the
// table the levels begin again, and their rates add up.
inline int CopybookRate(const TianShuQiTanData& page, int points) {
  const auto& rates = page.zitieProRateArr;
  const int levels = static_cast<int>(rates.size());
  int rate = 0;
  for (int level = std::max(points / pointsOfCopybook, 1); levels > 0 && level > 0; level -= levels)
    rate += rates[static_cast<size_t>(std::min(level, levels)) - 1];
  return rate;
}
