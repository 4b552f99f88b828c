#pragma once

#include <algorithm>

#include "config/trial.h"

// How many lit points make a copybook of the heavenly book. The same for all pages, whatever their
// singleMaxValue is.
constexpr int pointsOfCopybook = 10;

// Returns how many points of a page can be lit.
inline int PointsOf(const TianShuQiTanData& page) {
  return page.zitieMaxNum * page.singleMaxValue;
}

// Whether a page strengthens the whole party. The others strengthen partners only.
inline bool IsForWholeParty(const TianShuQiTanData& page) {
  return page.addProType == 1;
}

// Returns what a page with so many lit points adds to its stats, in percent for a stat with the
// factor 10 (proNumArr). Beyond its last level a page begins anew, and the rates add up.
inline int CopybookRate(const TianShuQiTanData& page, int points) {
  const auto& rates = page.zitieProRateArr;
  const int levels = static_cast<int>(rates.size());
  int rate = 0;
  for (int level = std::max(points / pointsOfCopybook, 1); levels > 0 && level > 0; level -= levels)
    rate += rates[static_cast<size_t>(std::min(level, levels)) - 1];
  return rate;
}
