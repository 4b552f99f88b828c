#pragma once

#include <algorithm>

#include "config/trial.h"

// A copybook (zitie) shows a Chinese character with ten points, which the player lights one by one.
constexpr int pointsOfCopybook = 10;  // bonuses ignore singleMaxValue, the number in the table

// Returns how many points the player must light to complete all copybooks of a page.
inline int PointsOf(const TianShuQiTanData& page) {
  return page.zitieMaxNum * page.singleMaxValue;
}

// Returns whether a page strengthens the whole party. The other pages only strengthen partners.
inline bool IsForWholeParty(const TianShuQiTanData& page) {
  return page.addProType == 1;
}

// Returns the bonus from the points that the player has lit. Every ten points are a level.
inline int CopybookRate(const TianShuQiTanData& page, int points) {
  const auto& rates = page.zitieProRateArr;
  const int levels = static_cast<int>(rates.size());
  int rate = 0;
  // After the last level the levels begin again, and their rates add up.
  for (int level = std::max(points / pointsOfCopybook, 1); levels > 0 && level > 0; level -= levels)
    rate += rates[static_cast<size_t>(std::min(level, levels)) - 1];
  return rate;
}
