#include "land/Scenery.h"

#include "land/Yunze.h"
#include "theme/Curves.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// A drawing from assets/drawings/lands.
struct Thing {
  std::string drawing;
  Vec2 ground;  // where it stands
  Rect box;     // what the drawing shows around that point, in its own units
  float scale;
  Inks inks;
};

constexpr Rect boxOfWood{{-60, -52}, {120, 66}}, boxOfField{{-20, -10}, {40, 20}};
constexpr Rect boxOfFarm{{-20, -24}, {40, 30}}, boxOfBoat{{-24, -40}, {48, 50}};

void PaintThing(Brush& brush, const Terrain& terrain, const Thing& thing) {
  const Vec2 foot = thing.ground - Vec2{0, terrain.HeightAt(thing.ground)};
  const Rect place{foot + thing.box.min * thing.scale, thing.box.size * thing.scale};
  PaintDrawing(brush, "lands/" + thing.drawing, place, thing.inks);
}

// Returns whether a thing that is so wide would cover no place, no road and no water.
bool IsFree(const Terrain& terrain, Vec2 ground, float width) {
  const Vec2 top = ground - Vec2{0, terrain.HeightAt(ground) + width / 2};
  return terrain.FromPlace(ground) > 6 && terrain.FromPlace(top) > 6 &&
         terrain.FromRoad(ground) > width / 2 && terrain.FromRoad(top) > width / 4 &&
         terrain.FromWater(ground) > width / 2;
}

// Returns the grove to which a point belongs, or nullptr.
const Yunze::Grove* GroveAt(Vec2 point) {
  const float bend = 20 * Noise(point.x / 40, point.y / 40, /*seed=*/611);  // of its edge
  for (const Yunze::Grove& grove : Yunze::groves)
    if (Oval(grove.area.middle, grove.area.half)(point.x, point.y) < bend) return &grove;
  return nullptr;
}

// Returns a group of trees. Their contours are only a little darker than the leaves, so that the
// places on the map stand out.
Thing WoodAt(Vec2 ground, float height, int seed) {
  const Yunze::Grove* grove = GroveAt(ground);
  const bool isOnSlope = height > 12 && !grove;
  const char* const mixedWoods[] = {"wood1", "wood2", "wood1", "wood5"};
  const char* const drawing = mixedWoods[seed % std::size(mixedWoods)];
  const Color usualLeaves = Rgb(0x86ad72), needles = Rgb(0x86ae98);
  const Color leaves =
      Mix(grove ? grove->leaves : usualLeaves, lightPaper, 0.1f * (1 + Random(seed, 4)));
  return {.drawing = grove       ? "wood1"
                     : isOnSlope ? "wood4"
                                 : drawing,
          .ground = ground,
          .box = boxOfWood,
          .scale = 0.42f + 0.06f * Random(seed, 5),
          .inks = {{"leaves", InkOf(leaves)},
                   {"needles", InkOf(needles)},
                   {"line", InkOf(Darker(isOnSlope ? needles : leaves, 0.15f))}}};
}

// Plants woods at the foot of the mountains, and a few in the plain.
void PlantWoods(const Terrain& terrain, std::vector<Thing>& things) {
  constexpr Vec2 spacing{26, 13};
  int seed = 0;
  for (float y = 20; y < Yunze::size.y + 30; y += spacing.y)
    for (float x = 0; x < Yunze::size.x; x += spacing.x) {
      ++seed;
      const Vec2 ground = Vec2{x, y} + Vec2{Random(seed, 1), Random(seed, 2)} * spacing * 0.6f;
      const float height = terrain.HeightAt(ground);
      constexpr float treeLine = 60;
      const float nearMountains = std::min(1.0f, terrain.HeightAround(ground) / 20);
      const float density = Cloud(ground.x / 75, ground.y / 55, /*seed=*/601) +
                            0.3f * nearMountains + (GroveAt(ground) ? 0.2f : 0);
      const bool isOnFarm = std::ranges::any_of(things, [=](const Thing& thing) {
        return thing.box.size == boxOfField.size && Length(thing.ground - ground) < 32;
      });
      const bool hasTrees =
          density > (height > 12 ? 0.4f : 0.25f) && height < treeLine && !isOnFarm;
      if (hasTrees && IsFree(terrain, ground, /*width=*/36) && !terrain.IsHidden(ground))
        things.push_back(WoodAt(ground, height, seed));
    }
}

// Lays out fields in rows, and builds houses between them.
void PlantFields(const Terrain& terrain, Vec2 middle, std::vector<Thing>& things) {
  constexpr Color crops[] = {Rgb(0xbccb83), Rgb(0xe0cb86), Rgb(0xaac287), Rgb(0xb4cdb9)};
  constexpr float scale = 0.72f;
  for (int row = -2; row <= 2; ++row)
    for (int column = -2; column <= 2; ++column) {
      const Vec2 ground = middle + Vec2{25.0f * column - 5.0f * row, 13.0f * row};
      const bool isCorner = std::abs(row) + std::abs(column) > 3;
      if (isCorner || !IsFree(terrain, ground, /*width=*/28) || terrain.HeightAt(ground) > 5)
        continue;
      const int seed = static_cast<int>(ground.x + 31 * ground.y);
      const float random = Random(seed, 7);
      const Color roof = random > 0.6f ? Rgb(0xb08d70) : Rgb(0x8da1a0);
      const Color crop = crops[static_cast<int>(2 + 1.99f * Random(seed, 8))];
      if (random > 0.35f)
        things.push_back({"farm", ground, boxOfFarm, 0.6f, {{"roof", InkOf(roof)}}});
      else
        things.push_back({"field", ground, boxOfField, scale, {{"crop", InkOf(crop)}}});
    }
}

// Paints a wooden bridge, which rises a little in its middle.
void PaintBridge(Brush& brush, Vec2 from, Vec2 to) {
  constexpr Color rail = Rgb(0xa8503f), planks = Rgb(0xcfa97c), gaps = Rgb(0x8d6a4e);
  constexpr float width = 11;
  const Vec2 way = to - from, rise{0, -0.3f * std::abs(way.x)};
  const Curve deck{from, (from + to) * 0.5f + rise, to, width, width};
  const Vec2 aside = Vec2{-way.y, way.x} * (width / 2 / Length(way)), up{0, -5};
  const auto draw = [&](Vec2 shift, float lineWidth, Color color) {
    const Curve line{deck.from + shift, deck.over + shift, deck.to + shift, lineWidth, lineWidth};
    brush.Fill(Stroke(line), color);
  };
  draw({2, 5}, width, Thin(Rgb(0x2f5a66), 0.35f));  // its shadow on the water
  draw({0, 1}, width + 2, gaps);
  draw({}, width, planks);
  const float count = std::floor(Length(way) / 4);
  for (float i = 0; i <= count; ++i) {
    const Vec2 plank = deck.At(i / count);
    brush.DrawLine(plank - aside, plank + aside, 0.7f, gaps);
    const bool hasPost = static_cast<int>(i) % 4 == 0;
    for (const Vec2 side : {aside * -1, aside})
      if (hasPost) brush.DrawLine(plank + side, plank + side + up, 1.6f, rail);
  }
  draw(up - aside, 1.7f, rail);
  draw(up + aside, 1.7f, rail);
}

// Builds a bridge wherever a road crosses a river. Wider water is crossed by boat.
void PaintBridges(Brush& brush, const Terrain& terrain) {
  constexpr float longest = 130;
  for (const Way& road : terrain.roads) {
    const Vec2* lastOnLand = nullptr;
    bool isOverWater = false;
    for (const auto& [point, width] : road) {
      const bool isWater = terrain.FromWater(point) < 3;
      const bool hasCrossed = isOverWater && !isWater && lastOnLand;
      if (hasCrossed && Length(point - *lastOnLand) < longest)
        PaintBridge(brush, *lastOnLand, point);
      if (!isWater) lastOnLand = &point;
      isOverWater = isWater;
    }
  }
}

}  // namespace

void PaintScenery(Brush& brush, const Terrain& terrain) {
  PaintBridges(brush, terrain);
  std::vector<Thing> things;
  for (const Vec2 middle : Yunze::farmland) PlantFields(terrain, middle, things);
  PlantWoods(terrain, things);
  for (const Vec2 boat : Yunze::boats) things.push_back({"junk", boat, boxOfBoat, 0.5f, {}});
  // What is nearer covers what is behind it.
  std::ranges::stable_sort(things, {}, [](const Thing& thing) { return thing.ground.y; });
  for (const Thing& thing : things) PaintThing(brush, terrain, thing);
}
