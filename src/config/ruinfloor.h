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

// The step in each direction, by the number that the server knows it by: 1 up, 2 left, 3 down, 4
// right.
constexpr Cell stepWays[] = {{0, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 0}};

// One layer of a floor: the name of the picture in each cell. "backGround" is what the player walks
// on, "decorateGround" lies on it, "fooreGround" are walls, and "eventGroud" shows what waits in a
// cell.
struct TileMapData {
  std::string TileMapName;
  std::map<Cell, std::string> tileInfoList;
};

// A floor of a ruin as its file draws it. What happens there stands in the table "tileData".
struct TileMapDatas {
  int32_t minx{}, miny{};
  Cell start;  // where the player enters, unless a border sends him to another cell
  std::vector<TileMapData> tileMapDataList;

  // Returns nullptr when there is no such layer.
  const TileMapData* Layer(std::string_view name) const;
  // Whether a cell has ground or something that waits there. The player can't go anywhere else.
  bool IsPartOf(Cell cell) const;

  // Returns nothing when the file is missing or damaged; the log says which.
  static std::optional<TileMapDatas> ReadData(int32_t mapid);
};

// How a picture is turned, clockwise, and mirrored.
enum class RatoteType : int32_t { R0, R90, R180, R270 };
enum class FlipType : int32_t { None, Horizon, Vertical };

// What a picture of the map shows, and what kind of cell it makes.
struct MyTile {
  XmTileType type{};
  std::string mySprite;
  RatoteType ratoteType{};
  FlipType flipType{};
  std::string TileName, Tiledesc;

  // Finds a picture by its name on the map: "wall3_07" lies in the folder "wall". Returns nullptr
  // when there is none.
  static const MyTile* Find(const std::string& spriteName);
};
