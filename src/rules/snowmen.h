#pragma once

#include "protocol/operations.h"

// Players throw snowballs at two snowmen. The one with more snow at the end of a day raises the
// players' gains on the next day, by so many percent.
constexpr int32_t BonusOf(Snowman which, int32_t snowOfFirst, int32_t snowOfSecond) {
  constexpr int32_t percent = 20;
  if (snowOfFirst == 0 && snowOfSecond == 0) return 0;
  return (snowOfSecond < snowOfFirst ? ExperienceSnowman : DropSnowman) == which ? percent : 0;
}

// So many snowballs earn vouchers of the fair, for which a ticket is used up.
constexpr int32_t snowballsOfReward = 30, vouchersForSnow = 2;
constexpr int32_t mostSnowballsAtOnce = 10;
