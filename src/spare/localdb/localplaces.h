#pragma once

#include <cstdint>
#include <vector>

namespace config {
struct RowType;
}

// Rows and records that only the local game has.

// The gifts for one kind of gift code.
struct CdkeyData {
  int32_t type{};
  std::vector<int32_t> inventoryidArray, numArray;
  static const config::RowType rowType;
};

// How far the player is on one map.
struct MapSeverData {
  int mapID = 0;
  bool isClear = false;
  int floor = 0;
};

// The player's relation to one sect.
struct MenpaItem {
  int id = 0;
  bool isMeet = false, isCheck = false;  // it has invited him; no need to check it again
  int exitTime = 0;
};
