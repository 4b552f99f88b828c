#pragma once

#include "protocol/operations.h"

// Returns the bonus in percent for all players on the next day, 0 for the smaller snowman.
constexpr int32_t BonusOf(Snowman which, int32_t snowOfFirst, int32_t snowOfSecond) {
  constexpr int32_t percent = 20;
  if (snowOfFirst == 0 && snowOfSecond == 0) return 0;
  return (snowOfSecond < snowOfFirst ? ExperienceSnowman : DropSnowman) == which ? percent : 0;
}

// After this many snowballs, a player can exchange a ticket for two vouchers.
constexpr int32_t snowballsOfReward = 30, vouchersForSnow = 2;
constexpr int32_t mostSnowballsAtOnce = 10;
