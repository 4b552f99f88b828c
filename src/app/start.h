#pragma once

#include "config/csvmanager.h"
#include "player/PlayerInfoForSocket.h"

// What lives as long as the game runs. It registers everything and begins with the start-up scene,
// on the stage that there is.
class Game {
 public:
  Game();
  ~Game();

 private:
  CsvManager tables;
  PlayerInfoForSocket player;
};
