#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>

#include "config/csvmanager.h"
#include "config/ruinsrows.h"
#include "config/worldmap.h"
#include "land/Ground.h"
#include "land/SaveJpeg.h"
#include "land/Scenery.h"
#include "land/Sights.h"
#include "land/Storm.h"
#include "land/Yunze.h"
#include "rules/worlds.h"
#include "theme/Backdrop.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/RoadsOnLand.h"

namespace {

bool IsOnMap(const CastleData& place, int world) {
  return place.worldmapID == world && place.bHide != 1;
}

Vec2 PositionOf(const CastleData& place) {
  return firstTownOnLand + Vec2{place.xPos, -place.yPos} * 10;
}

// Returns the places on the map of a world, from the farthest to the nearest.
std::vector<Place> PlacesOf(const CsvManager& tables, int world) {
  std::vector<Place> places;
  for (const auto [id, row] : tables.castleData)
    if (IsOnMap(*row, world)) places.push_back({row->name, PositionOf(*row)});
  std::ranges::stable_sort(places, {}, [](const Place& place) { return place.middle.y; });
  return places;
}

// Returns the average colour of a picture.
Color AverageOf(const Bitmap& picture) {
  uint64_t red = 0, green = 0, blue = 0;
  for (const Color pixel : picture.pixels) {
    red += pixel.r;
    green += pixel.g;
    blue += pixel.b;
  }
  const size_t count = picture.pixels.size();
  return {static_cast<uint8_t>(red / count), static_cast<uint8_t>(green / count),
          static_cast<uint8_t>(blue / count)};
}

// Returns the haze of a land that is a drawing. It has the land's own colour, and leaves out the
// floating isles below the places.
Haze HazeAround(const std::vector<Place>& places, const Bitmap& land) {
  Haze haze{Mix(AverageOf(land), Palette::lightPaper, 0.2f), /*strength=*/0.6f, /*clear=*/{}};
  constexpr Vec2 toIsle{0, 50}, halfOfIsle{135, 105};
  for (const Place& place : places) haze.clear.push_back({place.middle + toIsle, halfOfIsle});
  return haze;
}

constexpr int qualityOfLands = 60;  // of their files

// Saves a land that is a drawing, of this size on the screen. It has fewer pixels than that of the
// main world, because its map has no button that enlarges it, but as many as a phone shows.
void SaveDrawnLand(const std::string& name, Vec2 size, const std::vector<Place>& places) {
  constexpr float pixelsPerUnit = 1.6875f;
  Bitmap picture(static_cast<int>(size.x * pixelsPerUnit),
                 static_cast<int>(size.y * pixelsPerUnit));
  Brush brush(picture, pixelsPerUnit);
  brush.Fill(Everywhere(), Rgb(0xe5ddc3));
  PaintDrawing(brush, "lands/" + name, brush.Whole());
  const bool hasChoice = places.size() > 1;  // Otherwise, no place needs to stand out.
  if (hasChoice) SpreadHaze(picture, pixelsPerUnit, HazeAround(places, picture));
  PaintDrawing(brush, "lands/" + name + "-near", brush.Whole());  // what has no haze, if anything
  for (const Place& place : places) PaintSight(brush, place, /*options=*/{});
  SaveJpeg(picture, "assets/lands/" + name + ".jpg", qualityOfLands);
}

// The folders of drawings that are saved as pictures, and their sizes on the screen.
struct FolderOfPictures {
  const char* name;
  Vec2 size;
  float pixelsPerUnit;
};
constexpr FolderOfPictures foldersOfPictures[] = {{"vistas", {600, 240}, 2},
                                                  {"scrolls", {120, 190}, 1.8f},
                                                  {"walls", {640, 660}, 1.6875f},
                                                  {"backdrops", {640, 560}, 1.6875f},
                                                  {"backdrops/halls", {640, 1291}, 1.6875f},
                                                  {"backdrops/sects", {640, 1500}, 1.6875f}};

constexpr int qualityOfOthers = 82;  // They are seen from nearer than maps.

// Saves the file assets/NAME.jpg, which is so large on the screen. `paint` gets a brush for it.
void SavePicture(const std::string& name, Vec2 size, float pixelsPerUnit, const auto& paint) {
  Bitmap picture(static_cast<int>(size.x * pixelsPerUnit),
                 static_cast<int>(size.y * pixelsPerUnit));
  Brush brush(picture, pixelsPerUnit);
  paint(brush);
  SaveJpeg(picture, "assets/" + name + ".jpg", qualityOfOthers);
}

// Paints all drawings in a folder of assets/drawings/ into the folder of assets/ with the same
// name.
void SavePictures(const std::string& folder, Vec2 size, float pixelsPerUnit) {
  for (const auto& file : std::filesystem::directory_iterator("assets/drawings/" + folder)) {
    if (file.is_directory()) continue;
    const std::string name = folder + "/" + file.path().stem().string();
    SavePicture(name, size, pixelsPerUnit,
                [&](Brush& brush) { PaintDrawing(brush, name, brush.Whole()); });
  }
}

// Paints the paintings that fill the first pages of the game. Each is a backdrop with many layers.
void SavePaintings() {
  constexpr Vec2 tallPhone{640, 1387};
  for (const auto& file : std::filesystem::directory_iterator("assets/backdrops/paintings")) {
    const std::string name = file.path().stem().string();
    SavePicture("backdrops/" + name, tallPhone, /*pixelsPerUnit=*/1.6875f,
                [&](Brush& brush) { PaintBackdrop(brush, "paintings/" + name); });
  }
}

// Paints the scene of a tribulation. While a bolt lights it up, nobody sees its details.
void SaveStorm() {
  const auto save = [](const std::string& name, StormLight light, float pixelsPerUnit) {
    SaveJpeg(PaintStorm(pixelsPerUnit, light), "assets/backdrops/" + name + ".jpg",
             /*quality=*/80);
  };
  save("storm", StormLight::Evening, 1.6875f);
  save("lit-storm", StormLight::Lightning, 1);
  save("golden-storm", StormLight::Golden, 1.35f);
}

// Paints the land of the main world. A draft is smaller and ready sooner.
void SaveMainLand(const CsvManager& tables, bool isDraft) {
  const Terrain terrain(PlacesOf(tables, mortalWorld));
  const int pixelsPerUnit = isDraft ? 1 : 2;
  Bitmap picture = PaintGround(terrain, pixelsPerUnit);
  Brush brush(picture, pixelsPerUnit);
  PaintScenery(brush, terrain);
  constexpr Color silk = Rgb(0xfbe9c4);
  SpreadHaze(
      picture, pixelsPerUnit,
      {silk, /*strength=*/1, {std::begin(Yunze::brightLakes), std::end(Yunze::brightLakes)}});
  PaintRoads(brush, terrain);
  LightUpRoadTo(brush, "碧落洞天", /*corner=*/{});  // which is open from the beginning
  PaintBridges(brush);
  for (const Place& place : terrain.places)
    CoverFeet(brush, terrain, PaintSight(brush, place, OptionsAt(place.middle)));
  SaveJpeg(picture, "assets/lands/shijie01.jpg", qualityOfLands);
}

// Paints the lands of all other worlds and of the ruins.
void SaveDrawnLands(const CsvManager& tables) {
  for (const auto [id, world] : tables.worldMapDatas)
    if (id != mortalWorld) SaveDrawnLand(world->spriteName, Yunze::size, PlacesOf(tables, id));
  for (const auto [id, ruin] : tables.yiJiTanXianDatas)
    SaveDrawnLand(ruin->spriteName, /*size=*/{588, 800}, /*places=*/{});
}

}  // namespace

// For developers: paints the lands of all maps, the places on cards, the scrolls, the walls below
// terraces, the gallery of the home page, the rooms of the player's abode, the mountain of a sect,
// the first pages and the scene of tribulations anew, after a place has moved or a drawing has
// changed. With one of the words "vistas" (the places on cards), "scrolls", "walls", "backdrops"
// (the gallery), "backdrops/halls" (the rooms), "backdrops/sects" (the mountain), "paintings" (the
// first pages) and "storm", it only paints these, and with "draft" only a small land of the main
// world, to see a change soon.
int main(int count, char** words) try {
  const std::string_view only = count > 1 ? words[1] : "";
  const auto isWanted = [=](std::string_view word) { return only.empty() || only == word; };
  for (const auto& [folder, size, pixelsPerUnit] : foldersOfPictures)
    if (isWanted(folder)) SavePictures(folder, size, pixelsPerUnit);
  if (isWanted("paintings")) SavePaintings();
  if (isWanted("storm")) SaveStorm();
  const bool isDraft = only == "draft";
  if (!only.empty() && !isDraft) return 0;
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");
  SaveMainLand(tables, isDraft);
  if (!isDraft) SaveDrawnLands(tables);
} catch (const std::exception& fault) {
  std::fprintf(stderr, "%s\n", fault.what());
  return 1;
}
