#pragma once

#include <cstdint>
#include <vector>

namespace config {
struct RowType;
}

// Types of table rows and saved records that only the offline version of the game has.

// Each gift code has a type. These are the items that the player gets for codes of one type.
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

// After a sect has invited the player, both isMeet and isCheck are true.
struct MenpaItem {
  int id = 0;
  bool isMeet = false, isCheck = false;
  int exitTime = 0;
};
