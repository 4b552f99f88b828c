#pragma once

#include <array>

#include "music/Filters.h"

// The echo of a wooden hall.
class Room {
 public:
  float Next(float sample);  // returns only the echo

 private:
  struct Wall {
    explicit Wall(size_t samples);
    Way way;  // to the wall and back
    float partThrownBack;
    Softener wood{4500};
  };

  // Near the musicians. They break up each sound, so that its first echoes don't rattle.
  std::array<Scatter, 3> pillars{Scatter(113), Scatter(241), Scatter(419)};
  // These ways were chosen so that all tones of the pieces become equally loud.
  std::array<Wall, 12> walls{Wall(1101), Wall(1400), Wall(1656), Wall(2105),
                             Wall(2466), Wall(2971), Wall(3202), Wall(3545),
                             Wall(4057), Wall(4268), Wall(4801), Wall(5074)};
  Softener rumble{150};  // would drone in the hall
};
