#pragma once

#include <cstdint>
#include <vector>

namespace config {
struct RowType;
}

// Rows and records that only the store has.

// What one kind of gift code brings.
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

// What the player has to do with one sect.
struct MenpaItem {
  int id = 0;
  bool isMeet = false, isCheck = false;  // it met him; it need not be tried again
  int exitTime = 0;
};
