#pragma once

#include "config/csvmanager.h"
#include "player/PlayerInfoForSocket.h"

// Starts the game and owns the objects that exist until it ends. The constructor registers the
// features and loads the start-up scene, so the Stage must exist before.
class Game {
 public:
  Game();
  ~Game();

 private:
  CsvManager tables;
  PlayerInfoForSocket player;
};
