#pragma once

#include <algorithm>

#include "config/trial.h"

// In the copybook event, the player lights points on the pages of a book, which strengthens his
// characters. Ten points complete a copybook, whatever the page's singleMaxValue is.
constexpr int pointsOfCopybook = 10;

// Returns how many points of a page can be lit.
inline int PointsOf(const TianShuQiTanData& page) {
  return page.zitieMaxNum * page.singleMaxValue;
}

// Returns whether a page strengthens the whole party. The other pages only strengthen partners.
inline bool IsForWholeParty(const TianShuQiTanData& page) {
  return page.addProType == 1;
}

// Returns by how much a page with this many lit points increases its stats: in percent for a stat
// whose factor in proNumArr is 10. After the last level the levels begin again, and their rates add
// up.
inline int CopybookRate(const TianShuQiTanData& page, int points) {
  const auto& rates = page.zitieProRateArr;
  const int levels = static_cast<int>(rates.size());
  int rate = 0;
  for (int level = std::max(points / pointsOfCopybook, 1); levels > 0 && level > 0; level -= levels)
    rate += rates[static_cast<size_t>(std::min(level, levels)) - 1];
  return rate;
}
