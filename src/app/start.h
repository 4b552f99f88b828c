#pragma once

#include "config/csvmanager.h"
#include "player/PlayerInfoForSocket.h"

// Starts the game and owns its lasting objects. The Stage must exist before.
class Game {
 public:
  Game();
  ~Game();

 private:
  CsvManager tables;
  PlayerInfoForSocket player;
};
