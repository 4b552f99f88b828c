#pragma once

#include <cstdint>
#include <vector>

namespace config {
struct RowType;
}

// Types of table rows and saved records that only the offline version of the game has.

// The items that the player gets for a gift code of this type.
struct CdkeyData {
  int32_t type{};
  std::vector<int32_t> inventoryidArray, numArray;
  static const config::RowType rowType;
};

struct MapSeverData {
  int mapID = 0;
  bool isClear = false;
  int floor = 0;
};

// Whether a sect has invited the player to join it.
struct MenpaItem {
  int id = 0;
  bool isMeet = false, isCheck = false;  // it has invited him; it needs no further check
  int exitTime = 0;
};
