#pragma once

#include "protocol/operations.h"

// Players make two snowmen bigger with snowballs. On the next day, the bigger one gives all players
// a bonus. Returns the bonus from the snowman `which` in percent, or 0 if the other is bigger.
constexpr int32_t BonusOf(Snowman which, int32_t snowOfFirst, int32_t snowOfSecond) {
  constexpr int32_t percent = 20;
  if (snowOfFirst == 0 && snowOfSecond == 0) return 0;
  return (snowOfSecond < snowOfFirst ? ExperienceSnowman : DropSnowman) == which ? percent : 0;
}

// For every 30 snowballs that a player has thrown, he can exchange one ticket for two vouchers.
constexpr int32_t snowballsOfReward = 30, vouchersForSnow = 2;
constexpr int32_t mostSnowballsAtOnce = 10;
