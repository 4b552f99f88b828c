/*
 * Loads the floors of ruins and the kinds of cells on them from JSON files. ReadData builds a new
 * floor on each call, as layers that map cells to picture names. Such a name leads through
 * MyTile::Find to the cell's type and appearance, which are read once and then kept.
 */
#include "config/ruinfloor.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/Assets.h"
#include "engine/Log.h"

// The pointer leads into tileMapDataList, so it is invalid once that list changes or is destroyed.
const TileMapData* TileMapDatas::Layer(std::string_view name) const {
  const auto layer = std::ranges::find(tileMapDataList, name, &TileMapData::TileMapName);
  return layer == tileMapDataList.end() ? nullptr : &*layer;
}

bool TileMapDatas::IsPartOf(Cell cell) const {
  return std::ranges::any_of(tileMapDataList, [cell](const TileMapData& layer) {
    return (layer.TileMapName == "backGround" || layer.TileMapName == "eventGroud") &&
           layer.tileInfoList.contains(cell);
  });
}

// Reads the map of a ruin's floor, or returns nothing if the file is missing or damaged.
std::optional<TileMapDatas> TileMapDatas::ReadData(int32_t mapid) try {
  const std::string name = fmt::format("TileMap/MapData/MapData_{}", mapid);
  const auto text = Assets::Read(name + ".json");
  if (!text || text->empty()) {
    Log::Error("{}{}", text ? "读取的数据是null！" : "不存在这个文件！", name);
    return {};
  }
  const auto file = nlohmann::json::parse(*text);
  TileMapDatas floor{.minx = file.at("minx"),
                     .miny = file.at("miny"),
                     .start = {file.at("startPosx"), file.at("startPosy")}};
  for (const auto& map : file.at("maps")) {
    if (!map.contains("tileInfoList")) continue;
    TileMapData layer{.TileMapName = map.at("tileMapName")};
    // emplace doesn't replace an existing entry, so a false result means that a cell occurs twice.
    // The exception goes to the handler below, and the whole floor is rejected.
    for (const auto& tile : map.at("tileInfoList"))
      if (!layer.tileInfoList.emplace(Cell{tile.at("x"), tile.at("y")}, tile.at("sprite")).second)
        throw std::runtime_error("two pictures for one cell");
    floor.tileMapDataList.push_back(std::move(layer));
  }
  return floor;
} catch (const std::exception& error) {
  Log::Error("the map of floor {} is damaged: {}", mapid, error.what());
  return {};
}

const MyTile* MyTile::Find(const std::string& spriteName) {
  // Failures are kept as well, as empty optionals, so a missing file isn't looked for again. The
  // returned pointers stay valid because a std::map doesn't move its entries.
  static std::map<std::string, std::optional<MyTile>> known;
  const auto [tile, isNew] = known.try_emplace(spriteName);
  if (isNew) {
    // The folder is the part before the first underscore, without digits: wall12_3 is read from
    // TileMap/wall/wall12_3.json.
    std::string folder = spriteName.substr(0, spriteName.find('_'));
    std::erase_if(folder, [](char c) { return c >= '0' && c <= '9'; });
    const auto text = Assets::Read(fmt::format("TileMap/{}/{}.json", folder, spriteName));
    // With false, a damaged text gives a discarded value instead of an exception. This isn't an
    // object, so it ends as nullptr, like a missing file.
    const auto file =
        text ? nlohmann::json::parse(*text, nullptr, false) : nlohmann::json::object();
    if (file.is_object() && !file.empty())
      tile->second = MyTile{.type = XmTileType(file.value("type", 0)),
                            .mySprite = file.value("sprite", ""),
                            .ratoteType = RatoteType(file.value("turn", 0)),
                            .flipType = FlipType(file.value("flip", 0)),
                            .TileName = file.value("name", ""),
                            .Tiledesc = file.value("desc", "")};
  }
  return tile->second ? &*tile->second : nullptr;
}
