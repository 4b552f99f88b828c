#pragma once

#include <algorithm>

#include "config/trial.h"

// A copybook of the heavenly book has so many points, whatever its page says.
constexpr int pointsOfCopybook = 10;

// All that can be lit on a page.
inline int PointsOf(const TianShuQiTanData& page) {
  return page.zitieMaxNum * page.singleMaxValue;
}

// Others strengthen partners alone.
inline bool IsForWholeParty(const TianShuQiTanData& page) {
  return page.addProType == 1;
}

// What a page with so many points adds to its stats, in percent of a factor of 10. Beyond its last
// level the page begins anew.
inline int CopybookRate(const TianShuQiTanData& page, int points) {
  const auto& rates = page.zitieProRateArr;
  const int levels = static_cast<int>(rates.size());
  int rate = 0;
  for (int level = std::max(points / pointsOfCopybook, 1); levels > 0 && level > 0; level -= levels)
    rate += rates[static_cast<size_t>(std::min(level, levels)) - 1];
  return rate;
}
