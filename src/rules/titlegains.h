#pragma once

#include <cstdint>

// What a title brings that its row in the table doesn't say: mostly percentages. `xiuwei` is the
// cultivation that each victory brings besides.
struct TitleGains {
  int32_t exp = 0, coins = 0, xiuwei = 0, attributes = 0, spoils = 0;
  int32_t quiz = 0;         // more literary merit for right answers
  int32_t practice = 0;     // more cultivation in the retreat
  int32_t alchemy = 0;      // fewer spirit stones for gold alchemy
  int32_t epiphany = 0;     // epiphanies succeed more often, and one more a day is possible
  int32_t redGear = 0;      // red pieces from the furnace more often, and one more a day
  int32_t specialGear = 0;  // ten-thousandths: forged pieces have special effects more often
  int32_t affection = 0;    // points more for each sweet talk
  int32_t luck = 0;         // more of the player's luck
  int32_t sale = 0;         // a higher price for gear that is sold
};

// Returns the gains of one title alone.
TitleGains GainsOf(int32_t title);
