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

// The step in each direction, by the number that the server uses for it: 1 up, 2 left, 3 down, 4
// right.
constexpr Cell stepWays[] = {{0, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 0}};

// One layer of a floor: the name of the picture in each cell. The layer "backGround" is what the
// player walks on, "decorateGround" has decorations, "fooreGround" has the walls, and "eventGroud"
// has monsters, treasures and doors.
struct TileMapData {
  std::string TileMapName;
  std::map<Cell, std::string> tileInfoList;
};

// The map of a ruin's floor, as it is in its file. The table "tileData" describes what happens in
// its cells.
struct TileMapDatas {
  int32_t minx{}, miny{};
  Cell start;  // where the player enters, unless a border leads him to another cell
  std::vector<TileMapData> tileMapDataList;

  // Returns nullptr if there is no such layer.
  const TileMapData* Layer(std::string_view name) const;
  // Returns whether a cell has a floor, or something on it. The player can't enter other cells.
  bool IsPartOf(Cell cell) const;

  // Reads the map of a floor. If the file is missing or damaged, it returns nothing and writes the
  // reason to the log.
  static std::optional<TileMapDatas> ReadData(int32_t mapid);
};

// How a picture is rotated clockwise, and how it is mirrored.
enum class RatoteType : int32_t { R0, R90, R180, R270 };
enum class FlipType : int32_t { None, Horizon, Vertical };

// A picture on the map of a ruin: how it is drawn, and which type of cell it makes, such as a wall.
struct MyTile {
  XmTileType type{};
  std::string mySprite;
  RatoteType ratoteType{};
  FlipType flipType{};
  std::string TileName, Tiledesc;

  // Finds a picture by its name on the map. For example, "wall3_07" is in the folder "wall".
  // Returns nullptr if there is no such picture.
  static const MyTile* Find(const std::string& spriteName);
};
