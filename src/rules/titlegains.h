#pragma once

#include <cstdint>

// What titles bring beside the columns of their rows, mostly in percent; cultivation by so much for
// each victory.
struct TitleGains {
  int32_t exp = 0, coins = 0, xiuwei = 0, attributes = 0, spoils = 0;
  int32_t quiz = 0;         // literary merit for answers
  int32_t practice = 0;     // in the retreat
  int32_t alchemy = 0;      // less stones for it
  int32_t epiphany = 0;     // more often, and once more a day
  int32_t redGear = 0;      // more often at the furnace, and once more a day when it smelts
  int32_t specialGear = 0;  // in ten thousand pieces that a smith makes
  int32_t affection = 0;    // points for each sweet talk
  int32_t luck = 0;         // more of all that he has
  int32_t sale = 0;         // for gear
};

// What that title brings by itself.
TitleGains GainsOf(int32_t title);
