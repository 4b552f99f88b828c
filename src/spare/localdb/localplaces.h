#pragma once

#include <cstdint>
#include <vector>

namespace config {
struct RowType;
}

// Rows and records that only the offline game has.

// The items that a type of gift codes gives.
struct CdkeyData {
  int32_t type{};
  std::vector<int32_t> inventoryidArray, numArray;
  static const config::RowType rowType;
};

// The player's progress on one map.
struct MapSeverData {
  int mapID = 0;
  bool isClear = false;
  int floor = 0;
};

// What a sect of the offline game knows about the player.
struct MenpaItem {
  int id = 0;
  bool isMeet = false, isCheck = false;  // it has invited him; it needs no further check
  int exitTime = 0;
};
