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

// One layer of a floor, such as "fooreGround" (the walls), with the picture in each cell.
struct TileMapData {
  std::string TileMapName;
  std::map<Cell, std::string> tileInfoList;
};

// The map of a ruin's floor. The table "tileData" says what happens in its cells.
struct TileMapDatas {
  int32_t minx{}, miny{};
  Cell start;  // where the player enters, unless a border leads him to another cell
  std::vector<TileMapData> tileMapDataList;

  // Returns nullptr if there is no such layer.
  const TileMapData* Layer(std::string_view name) const;
  // Returns whether the player can enter a cell, because it has a floor or something on it.
  bool IsPartOf(Cell cell) const;

  // Reads the map of a floor, or returns nothing if the file is missing or damaged.
  static std::optional<TileMapDatas> ReadData(int32_t mapid);
};

// How a picture is rotated clockwise, and how it is mirrored.
enum class RatoteType : int32_t { R0, R90, R180, R270 };
enum class FlipType : int32_t { None, Horizon, Vertical };

// A picture on a ruin's map, and the type of its cell, such as a wall.
struct MyTile {
  XmTileType type{};
  std::string mySprite;
  RatoteType ratoteType{};
  FlipType flipType{};
  std::string TileName, Tiledesc;

  // Finds a picture by its name, such as "wall3_07", or returns nullptr.
  static const MyTile* Find(const std::string& spriteName);
};
