#pragma once

#include "config/csvmanager.h"
#include "player/PlayerInfoForSocket.h"

// Starts the game and owns its lasting objects. Create the Stage, which has the window and the
// scene, before the Game.
class Game {
 public:
  Game();
  ~Game();

 private:
  CsvManager tables;
  PlayerInfoForSocket player;
};
