#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "config/ruinfloor.h"

// The ruins: a scene of its own, in which the player goes from cell to cell.
void RegisterRuins();

// Its pieces.
void RegisterRuinPanels();
void RegisterRuinEntry();

// What waits on a cell.
struct TileInfoData {
  const TileData* data = nullptr;
  bool isHidden = false;
  bool isDone = false;  // it stands there still, and has nothing more to give
};

// The monsters of a cell, all together.
struct TileMonster {
  int64_t sumHp = 0, sumMp = 0, hp = 0, mp = 0;
  std::string monsterName;
  int64_t xianyuan = 0;
  std::vector<std::pair<int64_t, int64_t>> each;  // the hit points and essence that are left
};
