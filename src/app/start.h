#pragma once

#include "config/csvmanager.h"
#include "engine/Files.h"
#include "net/NetRunTime.h"
#include "player/PlayerInfoForSocket.h"

// What lives as long as the game runs. It registers everything and begins with the start-up scene,
// on the stage that there is.
class Game {
 public:
  Game();

 private:
  CsvManager tables{Files::DataFolder() + "raw"};
  PlayerInfoForSocket player;
  Varne::NetRunTime net;
};
