#pragma once

#include "protocol/operations.h"

// Two snowmen. The one that has got more snow by the end of the day adds to the gains of the next.
constexpr int32_t BonusOf(Snowman which, int32_t snowOfFirst, int32_t snowOfSecond) {
  constexpr int32_t percent = 20;
  if (snowOfFirst == 0 && snowOfSecond == 0) return 0;
  return (snowOfSecond < snowOfFirst ? ExperienceSnowman : DropSnowman) == which ? percent : 0;
}

// Every so many snowballs earn some vouchers of the fair, for a ticket.
constexpr int32_t snowballsOfReward = 30, vouchersForSnow = 2;
constexpr int32_t mostSnowballsAtOnce = 10;
