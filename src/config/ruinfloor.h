#pragma once

#include <compare>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "config/ruinsrows.h"

// A cell of a ruin's floor: x grows to the right, y upwards.
struct Cell {
  int32_t x{}, y{};
  Cell operator+(Cell other) const { return {x + other.x, y + other.y}; }
  friend auto operator<=>(const Cell&, const Cell&) = default;
};

inline Cell CellOf(const TileData& tile) {
  return {tile.pos.x, tile.pos.y};
}

// The step for each direction: 1 up, 2 left, 3 down, 4 right.
constexpr Cell stepWays[] = {{0, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 0}};

// One layer of a ruin's map, such as the walls ("fooreGround"), with the picture in each cell.
struct TileMapData {
  std::string TileMapName;
  std::map<Cell, std::string> tileInfoList;
};

// The map of a ruin's floor. The table "tileData" says what happens in its cells.
struct TileMapDatas {
  int32_t minx{}, miny{};
  Cell start;  // where the player arrives, unless an event sends him to another cell
  std::vector<TileMapData> tileMapDataList;

  const TileMapData* Layer(std::string_view name) const;
  // Returns whether the player can enter a cell: it has ground, or an event such as a fight.
  bool IsPartOf(Cell cell) const;
  static std::optional<TileMapDatas> ReadData(int32_t mapid);
};

// Clockwise rotations of a picture, in degrees.
enum class RatoteType : int32_t { R0, R90, R180, R270 };
enum class FlipType : int32_t { None, Horizon, Vertical };

// One kind of cell on a ruin's map, such as a wall, with its picture.
struct MyTile {
  XmTileType type{};
  std::string mySprite;
  RatoteType ratoteType{};
  FlipType flipType{};
  std::string TileName, Tiledesc;

  static const MyTile* Find(const std::string& spriteName);
};
