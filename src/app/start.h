#pragma once

#include "config/csvmanager.h"
#include "player/PlayerInfoForSocket.h"

// Starts the game and owns its tables and the player's state. Create the Stage first.
class Game {
 public:
  Game();
  ~Game();

 private:
  CsvManager tables;
  PlayerInfoForSocket player;
};
