#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "config/home.h"

constexpr int32_t palaceYear = 4320;           // a year in the palace, in seconds
constexpr const char* namelessPalace = "val";  // the name of a palace until the player gives it one

// The buildings of a palace, with the ids of their first levels in the table JianZaoData.
namespace Building {
enum : int32_t {
  Tower = 1001,
  Arena = 2001,
  Library = 3001,
  Smithy = 4001,
  Beasts = 5001,
  Mine = 6001,
  Peaches = 7001,
  Mirror = 8001,
  Immortals = 9001,
  Mansions = 17001,
  Passage = 23001
};

// These buildings can't be moved, because they stand beside the grid of the palace.
constexpr int32_t fixed[] = {Beasts, Peaches, Immortals, Passage};
constexpr bool IsFixed(int32_t id) {
  return std::ranges::count(fixed, id) > 0;
}
}  // namespace Building

// Returns the grid cells that a building covers, starting with the upper left one.
template <class Cell>
std::vector<Cell> CellsOf(const JIanZaoData& row, Cell first) {
  const auto [x, y] = first;
  std::vector<Cell> cells;
  for (int32_t i = 0; i < row.unit; ++i) cells.push_back({x + i / 2, y - i % 2});
  return cells;
}
