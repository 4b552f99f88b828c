#pragma once

#include "config/csvmanager.h"
#include "player/PlayerInfoForSocket.h"

// The parts of the game that live as long as it runs. The constructor registers the features and
// loads the start-up scene, so the Stage must exist before.
class Game {
 public:
  Game();
  ~Game();

 private:
  CsvManager tables;
  PlayerInfoForSocket player;
};
