#pragma once

#include <cstdint>

// What a title adds, mostly in percent. xiuwei is the cultivation for each victory.
struct TitleGains {
  int32_t exp = 0, coins = 0, xiuwei = 0, attributes = 0, spoils = 0;
  int32_t quiz = 0;         // more literary merit in the quiz
  int32_t practice = 0;     // more cultivation in seclusion
  int32_t alchemy = 0;      // fewer spirit stones for gold alchemy
  int32_t epiphany = 0;     // epiphanies succeed more often, and one more a day is possible
  int32_t redGear = 0;      // the furnace forges red equipment more often, and one more a day
  int32_t specialGear = 0;  // forged equipment has special effects more often, in ten-thousandths
  int32_t affection = 0;    // additional points for each sweet talk
  int32_t luck = 0;         // more luck
  int32_t sale = 0;         // a higher price for equipment that the player sells
};

// Returns the bonuses of this title, which are all 0 if it has none.
TitleGains GainsOf(int32_t title);
