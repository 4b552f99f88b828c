#pragma once

#include "protocol/operations.h"

// Players throw snowballs at two snowmen, one for experience and one for loot. The snowman that is
// bigger at the end of a day increases that gain for all players on the next day. Returns this
// bonus in percent, or 0 for the smaller one.
constexpr int32_t BonusOf(Snowman which, int32_t snowOfFirst, int32_t snowOfSecond) {
  constexpr int32_t percent = 20;
  if (snowOfFirst == 0 && snowOfSecond == 0) return 0;
  return (snowOfSecond < snowOfFirst ? ExperienceSnowman : DropSnowman) == which ? percent : 0;
}

// Each time the player has thrown snowballsOfReward snowballs, he can exchange a ticket of the
// temple fair for vouchersForSnow vouchers.
constexpr int32_t snowballsOfReward = 30, vouchersForSnow = 2;
constexpr int32_t mostSnowballsAtOnce = 10;
