#pragma once

#include <cstdint>

// The bonuses that a title gives the player. They are percentages, except for xiuwei, specialGear
// and affection. `xiuwei` is the number of additional cultivation points for each victory.
struct TitleGains {
  int32_t exp = 0, coins = 0, xiuwei = 0, attributes = 0, spoils = 0;
  int32_t quiz = 0;         // more literary merit in the quiz
  int32_t practice = 0;     // more cultivation in seclusion
  int32_t alchemy = 0;      // fewer spirit stones for gold alchemy
  int32_t epiphany = 0;     // epiphanies succeed more often, and one more a day is possible
  int32_t redGear = 0;      // the furnace makes red equipment more often, and one more a day
  int32_t specialGear = 0;  // forged equipment has special effects more often, in ten-thousandths
  int32_t affection = 0;    // additional points for each sweet talk
  int32_t luck = 0;         // more luck
  int32_t sale = 0;         // a higher price for equipment that the player sells
};

TitleGains GainsOf(int32_t title);
