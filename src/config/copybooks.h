#pragma once

#include <algorithm>

#include "config/trial.h"

// A copybook (zitie) shows a large Chinese character. The player needs this many points to fill it
// with colour. Bonuses are computed with this number, and not with singleMaxValue from the table.
constexpr int pointsOfCopybook = 10;

// Returns how many points the player needs to fill all Chinese characters on a page with colour.
inline int PointsOf(const TianShuQiTanData& page) {
  return page.zitieMaxNum * page.singleMaxValue;
}

// The player gets a bonus for colouring the Chinese characters on this page. Returns whether the
// bonus strengthens the whole party, and not only his partners.
inline bool IsForWholeParty(const TianShuQiTanData& page) {
  return page.addProType == 1;
}

// Returns how large the bonus is. Before the player has coloured any character, returns the bonus
// for the first one, so that the page can show it.
inline int CopybookRate(const TianShuQiTanData& page, int points) {
  const auto& rates = page.zitieProRateArr;  // for one character, for two, and so on
  if (rates.empty()) return 0;
  const int coloured = std::max(points / pointsOfCopybook, 1);
  // If there are more characters than rates, the rates start again from the first. With five rates,
  // seven characters get rates[4] + rates[1].
  const int rateCount = static_cast<int>(rates.size());
  const int rounds = coloured / rateCount, rest = coloured % rateCount;
  return rounds * rates.back() + (rest > 0 ? rates[rest - 1] : 0);
}
