#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "config/ruinfloor.h"

// Registers the scene and the panels for ruins: maps where the player finds treasures and monsters.
void RegisterRuins();
void RegisterRuinPanels();

// Something on a cell of the map, such as a chest, a trap or monsters.
struct TileInfoData {
  const TileData* data = nullptr;
  bool isHidden = false;
  bool isDone = false;  // it was explored, but is still visible
};

// All monsters on a cell together. sumHp is their full health, and hp what they have left.
struct TileMonster {
  int64_t sumHp = 0, sumMp = 0, hp = 0, mp = 0;
  std::string monsterName;
  int64_t xianyuan = 0;
  std::vector<std::pair<int64_t, int64_t>> each;  // the hp and the mp that each monster has left
};
