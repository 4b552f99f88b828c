#include "land/Scenery.h"

#include "land/Yunze.h"
#include "theme/Curves.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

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

constexpr Rect boxOfWood{{-60, -52}, {120, 66}};
constexpr Rect boxOfFarm{{-20, -24}, {40, 30}}, boxOfBoat{{-24, -40}, {48, 50}};

constexpr float foothills = 12;  // Above this height, there are only pines.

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
  const bool isOfPines = height > foothills && !grove;
  const char* const mixedWoods[] = {"wood1", "wood2", "wood1", "wood5"};
  std::string drawing = mixedWoods[seed % std::size(mixedWoods)];
  if (isOfPines) drawing = "wood4";
  if (grove) drawing = "wood1";  // has no pines at all

  const Color usualLeaves = Rgb(0x86ad72), needles = Rgb(0x86ae98);
  const float paleness = 0.1f * (1 + Random(seed, 4));
  const Color leaves = Mix(grove ? grove->leaves : usualLeaves, lightPaper, paleness);
  const Color line = Darker(isOfPines ? needles : leaves, 0.15f);
  const Inks inks{{"leaves", InkOf(leaves)}, {"needles", InkOf(needles)}, {"line", InkOf(line)}};
  return {drawing, ground, boxOfWood, 0.42f + 0.06f * Random(seed, 5), inks};
}

// Returns whether there are trees at a point: in groves, at the foot of mountains, and here and
// there in the plain.
bool HasTrees(const Terrain& terrain, Vec2 ground) {
  constexpr float treeLine = 60;
  const float height = terrain.HeightAt(ground);
  if (height > treeLine) return false;
  const float nearMountains = std::min(1.0f, terrain.HeightAround(ground) / 20);
  const float density = Cloud(ground.x / 75, ground.y / 55, /*seed=*/601) + 0.3f * nearMountains +
                        (GroveAt(ground) ? 0.35f : 0);
  return density > (height > foothills ? 0.4f : 0.25f);
}

void PlantWoods(const Terrain& terrain, std::vector<Thing>& things) {
  const auto isOnFarm = [](Vec2 ground) {
    return std::ranges::any_of(Yunze::farmland, [=](const Yunze::Area& area) {
      return Oval(area.middle, area.half * 1.3f)(ground.x, ground.y) < 0;
    });
  };
  constexpr Vec2 spacing{26, 13};
  int seed = 0;
  for (float y = 20; y < Yunze::size.y + 30; y += spacing.y)
    for (float x = 0; x < Yunze::size.x; x += spacing.x) {
      ++seed;
      const Vec2 ground = Vec2{x, y} + Vec2{Random(seed, 1), Random(seed, 2)} * spacing * 0.6f;
      if (HasTrees(terrain, ground) && IsFree(terrain, ground, /*width=*/36) && !isOnFarm(ground) &&
          !terrain.IsHidden(ground))
        things.push_back(WoodAt(ground, terrain.HeightAt(ground), seed));
    }
}

// The fields around a village: uneven rows of them, which lie across the land at an angle.
class Fields {
 public:
  Fields(const Terrain& terrain, const Yunze::Area& area)
      : terrain(terrain), area(area), seed(static_cast<int>(area.middle.x)) {}

  // Returns the colour of a point, which is transparent between the fields and beyond them.
  Color At(Vec2 point) const {
    const Vec2 bend{Cloud(point.x / 50, point.y / 40, seed), Cloud(point.x / 50, point.y / 40, 7)};
    const Vec2 place = FromAbove(point + bend * 9);
    const float row = std::floor(place.y / rowHeight);
    const int rowSeed = seed + static_cast<int>(row);
    const float width = 26 + 8 * Random(rowSeed, 3), shift = 40 * Random(rowSeed, 4);
    const float column = std::floor((place.x + shift) / width);
    const Vec2 middle{(column + 0.5f) * width - shift, (row + 0.5f) * rowHeight};
    const int field = 31 * rowSeed + static_cast<int>(column);
    if (!IsUsed(OnMap(middle), field)) return {0, 0, 0, 0};
    const Vec2 half{width / 2 - 1.2f, rowHeight / 2 - 1.2f};
    const float toEdge = Box(RectAround(middle, half), /*radius=*/4)(place.x, place.y);
    return ColorIn(field, place, toEdge);
  }

 private:
  static constexpr float rowHeight = 22, foreshortening = 0.58f;

  // Return where a point of the map is if one looks at the fields from straight above, and back.
  Vec2 FromAbove(Vec2 point) const {
    const Vec2 away = point - area.middle;
    return Turned({away.x, away.y / foreshortening}, /*around=*/{}, degrees);
  }
  Vec2 OnMap(Vec2 place) const {
    const Vec2 away = Turned(place, /*around=*/{}, -degrees);
    return area.middle + Vec2{away.x, away.y * foreshortening};
  }

  // Returns whether there is a field around this point of the map, and not the village or a road.
  bool IsUsed(Vec2 middle, int field) const {
    const Vec2 away = middle - area.middle;
    const float distance = Length({away.x / area.half.x, away.y / area.half.y});  // 1 on its edge
    return distance < 1 + 0.2f * Random(field, 5) && Length(away) > 17 &&
           terrain.HeightAt(middle) < 4 && IsFree(terrain, middle, /*width=*/26);
  }

  // Returns the colour of a field at a place. Its furrows run along it or across.
  static Color ColorIn(int field, Vec2 place, float toEdge) {
    constexpr Color crops[] = {Rgb(0xb4c67c), Rgb(0xdccb84), Rgb(0x9dbb7a),
                               Rgb(0xc8cf8c), Rgb(0xa9c9b4), Rgb(0xcdb97a)};
    const Color crop = crops[static_cast<int>(2.99f * (1 + Random(field, 6)))];
    const float across = Random(field, 8) > 0 ? place.x : place.y;
    const float furrow = 0.5f + 0.5f * std::sin(1.9f * across);
    const Color color = Mix(crop, Rgb(0x6f8455), toEdge > -1.1f ? 0.4f : 0.2f * furrow);
    return WithOpacity(color, 0.85f * Eased(0.5f - toEdge));
  }

  const Terrain& terrain;
  const Yunze::Area& area;
  int seed;
  float degrees = 28.6478898f * Random(seed, 1);  // up to half a radian to both sides
};

// Paints the fields around a village, and adds its houses.
void LayOutFarmland(Brush& brush, const Terrain& terrain, const Yunze::Area& area,
                    std::vector<Thing>& things) {
  const Fields fields(terrain, area);
  brush.FillRect(RectAround(area.middle, area.half * 1.6f), [&](float x, float y) {
    return fields.At({x, y});
  });
  constexpr Color straw = Rgb(0xb08d70), tiles = Rgb(0x8da1a0);
  for (const Vec2 house : {Vec2{-11, -6}, {7, -8}, {-3, 3}, {14, 2}, {-17, 6}}) {
    const int seed = static_cast<int>(area.middle.x + house.x);
    const Vec2 ground = area.middle + house + Vec2{3 * Random(seed, 1), 2 * Random(seed, 2)};
    const Color roof = Random(seed, 3) > 0 ? straw : tiles;
    const bool isBuilt = Random(seed, 4) > -0.5f && IsFree(terrain, ground, /*width=*/20);
    if (isBuilt) things.push_back({"farm", ground, boxOfFarm, 0.6f, {{"roof", InkOf(roof)}}});
  }
}

// Paints a wooden bridge, which rises a little in its middle.
void PaintBridge(Brush& brush, Vec2 from, Vec2 to) {
  constexpr Color red = Rgb(0xa8503f), wood = Rgb(0xb58e68), darkWood = Rgb(0x85644a);
  const Vec2 way = to - from, middle = (from + to) * 0.5f, rise{0, -0.3f * std::abs(way.x)};
  const Curve deck{from, middle + rise, to};
  const Vec2 aside = Vec2{-way.y, way.x} * (6.2f / Length(way)), up{0, -5};  // half of its width
  for (const Vec2 bank : {from, to})  // trodden ground at both ends
    brush.Fill(Oval(bank, {12, 7}), WithOpacity(Rgb(0xeddcb2), 0.9f), /*softness=*/6);
  const float planks = std::floor(Length(way) / 4);
  const auto forEachPlank = [&](auto paint) {
    for (float i = 0; i <= planks; ++i) paint(deck.At(i / planks));
  };
  forEachPlank([&](Vec2 plank) {  // their edges, which are seen between them
    brush.DrawLine(plank - aside, plank + aside + Vec2{0, 2}, /*width=*/5, darkWood);
  });
  forEachPlank([&](Vec2 plank) { brush.DrawLine(plank - aside, plank + aside, 3.2f, wood); });
  for (const Vec2 side : {aside * -1, aside}) {
    forEachPlank(
        [&](Vec2 plank) { brush.DrawLine(plank + side, plank + side + up, /*width=*/0.9f, red); });
    const Curve rail{from + side + up, deck.over + side + up, to + side + up, 1.8f, 1.8f};
    brush.Fill(Stroke(rail), red);
  }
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
  for (const Yunze::Area& area : Yunze::farmland) LayOutFarmland(brush, terrain, area, things);
  PlantWoods(terrain, things);
  for (const Vec2 boat : Yunze::boats) things.push_back({"junk", boat, boxOfBoat, 0.5f, {}});
  // What is nearer covers what is behind it.
  std::ranges::stable_sort(things, {}, [](const Thing& thing) { return thing.ground.y; });
  for (const Thing& thing : things) PaintThing(brush, terrain, thing);
}
