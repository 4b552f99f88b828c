#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <set>

#include "config/csvmanager.h"
#include "config/ruinsrows.h"
#include "config/worldmap.h"
#include "land/Ground.h"
#include "land/SaveJpeg.h"
#include "land/Scenery.h"
#include "land/Yunze.h"
#include "rules/worlds.h"
#include "theme/Drawing.h"
#include "theme/Lands.h"

namespace {

bool IsOnMap(const CastleData& place, int world = mortalWorld) {
  return place.worldmapID == world && place.bHide != 1;
}

Vec2 PositionOf(const CastleData& place) {
  return Yunze::firstTown + Vec2{place.xPos, -place.yPos} * 10;
}

// Returns a road with the same bends as the line that the game draws between the two places.
Way RoadBetween(Vec2 from, Vec2 to) {
  constexpr float pieces = 20, width = 5;
  const Vec2 way = to - from;
  const float length = Length(way);
  const Vec2 ahead = way * (1 / length), aside{-ahead.y, ahead.x};
  Way road;
  for (float i = 0; i <= pieces; ++i) {
    const Vec2 point = PointOfRoad(length, i / pieces);
    road.push_back({from + ahead * point.x + aside * point.y, width});
  }
  return road;
}

// Returns the roads from each place to those that it unlocks, but never two to the same place.
std::vector<Way> Roads(const CsvManager& tables) {
  std::vector<Way> roads;
  std::set<int> reached;
  for (const auto [id, place] : tables.castleData)
    for (const int next : place->activeIDs) {
      const CastleData* end = tables.castleData.Find(next);
      const bool hasRoad = IsOnMap(*place) && end && IsOnMap(*end) && end->bSetLine == 1;
      if (hasRoad && reached.insert(next).second)
        roads.push_back(RoadBetween(PositionOf(*place), PositionOf(*end)));
    }
  Way footpath;
  const std::vector<Vec2> points = ReadPath(Yunze::footpath).at(0).points;
  for (const Vec2 point : points) footpath.push_back({point, /*width=*/4});
  roads.push_back(footpath);
  return roads;
}

// Returns the places on the map of a world, from the farthest to the nearest.
std::vector<Place> PlacesOf(const CsvManager& tables, int world) {
  std::vector<Place> places;
  for (const auto [id, row] : tables.castleData)
    if (IsOnMap(*row, world)) places.push_back({row->name, PositionOf(*row)});
  std::ranges::stable_sort(places, {}, [](const Place& place) { return place.middle.y; });
  return places;
}

// Makes the contours on the map weaker, the more the farther they are from the viewer.
void SoftenContours(Bitmap& picture) {
  constexpr Color air = Rgb(0x6d8f94);
  ForEachInParallel(picture.height, [&](int row) {
    const float distance = 1 - static_cast<float>(row) / static_cast<float>(picture.height);
    for (int column = 0; column < picture.width; ++column) {
      Color& color = picture.At(column, row);
      const float darkness = 1 - std::max({color.r, color.g, color.b}) / 255.0f;
      color = Mix(color, air, Between(0.3f, 0.75f, distance) * darkness * darkness);
    }
  });
}

constexpr int quality = 56;  // of the files

// Saves a land that is a drawing, of this size on the screen. It has fewer pixels than that of the
// main world, because its map has no button that enlarges it.
void SaveDrawnLand(const std::string& name, Vec2 size, const std::vector<Place>& places) {
  constexpr float pixelsPerUnit = 1.5f;
  Bitmap picture(static_cast<int>(size.x * pixelsPerUnit),
                 static_cast<int>(size.y * pixelsPerUnit));
  Brush brush(picture, pixelsPerUnit);
  brush.Fill(Everywhere(), Rgb(0xe5ddc3));
  PaintDrawing(brush, "lands/" + name, brush.Whole());
  for (const Place& place : places) PaintSight(brush, place, /*options=*/{});
  SaveJpeg(picture, ("assets/lands/" + name + ".jpg").c_str(), quality);
}

// Saves the pictures of places that fill whole cards, which are drawings, too.
void SaveVistas() {
  constexpr Vec2 size{600, 240};
  constexpr int pixelsPerUnit = 2, qualityOfVistas = 82;  // They are seen from nearer than maps.
  for (const auto& file : std::filesystem::directory_iterator("assets/drawings/vistas")) {
    const std::string name = file.path().stem().string();
    Bitmap picture(static_cast<int>(size.x) * pixelsPerUnit,
                   static_cast<int>(size.y) * pixelsPerUnit);
    Brush brush(picture, pixelsPerUnit);
    PaintDrawing(brush, "vistas/" + name, brush.Whole());
    SaveJpeg(picture, ("assets/vistas/" + name + ".jpg").c_str(), qualityOfVistas);
  }
}

}  // namespace

// For developers: paints the lands of all maps and the places on cards anew, after a place has
// moved or a drawing has changed. With the word "vistas", it only paints the places on cards, and
// with "draft" only a small land of the main world, to see a change soon.
int main(int count, char** words) try {
  const std::string_view only = count > 1 ? words[1] : "";
  const bool isDraft = only == "draft";
  if (!isDraft) SaveVistas();
  if (only == "vistas") return 0;
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");
  const Terrain terrain(PlacesOf(tables, mortalWorld), Roads(tables));
  const int pixelsPerUnit = isDraft ? 1 : 2;
  Bitmap picture = PaintGround(terrain, pixelsPerUnit);
  Brush brush(picture, pixelsPerUnit);
  PaintBridges(brush, terrain);
  PaintScenery(brush, terrain);
  SoftenContours(picture);
  SaveJpeg(picture, "assets/lands/shijie01.jpg", quality);
  if (isDraft) return 0;
  for (const auto [id, world] : tables.worldMapDatas)
    if (id != mortalWorld) SaveDrawnLand(world->spriteName, Yunze::size, PlacesOf(tables, id));
  for (const auto [id, ruin] : tables.yiJiTanXianDatas)
    SaveDrawnLand(ruin->spriteName, /*size=*/{588, 800}, /*places=*/{});
} catch (const std::exception& fault) {
  std::fprintf(stderr, "%s\n", fault.what());
  return 1;
}
