#include "land/Scenery.h"

#include <span>

#include "land/Yunze.h"
#include "theme/Curves.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/RoadsOnLand.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// A drawing from assets/drawings/lands.
struct Thing {
  std::string drawing;
  Vec2 ground;  // where it stands
  Rect box;     // what the drawing shows around that point, in its own units
  float scale;
  Options options;
};

constexpr Rect boxOfBoat{{-24, -40}, {48, 50}};
constexpr Rect boxOfDetail{{-50, -80}, {100, 90}};

void PaintThing(Brush& brush, const Thing& thing) {
  const Rect place{thing.ground + thing.box.min * thing.scale, thing.box.size * thing.scale};
  PaintDrawing(brush, "lands/" + thing.drawing, place, thing.options);
}

// Returns whether a thing that is so wide would cover no place, no road and no water.
bool IsFree(const Terrain& terrain, Vec2 ground, float width) {
  const Vec2 top = ground - Vec2{0, width / 2};
  return terrain.FromPlace(ground) > 0 && terrain.FromPlace(top) > 0 &&
         terrain.FromRoad(ground) > width / 2 && terrain.FromRoad(top) > width / 4 &&
         terrain.FromWater(ground) > width / 2;
}

// A drawing of something high, such as mountains, and what it shows around the point where it
// stands.
struct Landform {
  const char* drawing;
  Rect box;
};
constexpr Landform mountains[] = {
    {"mount1", {{-118, -130}, {226, 168}}}, {"mount2", {{-80, -148}, {204, 178}}},
    {"mount3", {{-114, -90}, {218, 118}}},  {"mount4", {{-78, -106}, {156, 130}}},
    {"mount5", {{-74, -50}, {156, 69}}},    {"mount6", {{-104, -134}, {224, 164}}},
    {"mount7", {{-138, -119}, {288, 153}}}, {"mount8", {{-84, -84}, {182, 108}}}};
constexpr Landform mounds[] = {{"mound1", {{-74, -34}, {148, 46}}},
                               {"mound2", {{-74, -34}, {148, 46}}},
                               {"mound3", {{-50, -30}, {100, 40}}}};

// Returns whether mountains would cover no place, no road and no water.
bool HasRoom(const Terrain& terrain, Vec2 foot, const Rect& box, float scale) {
  constexpr int steps = 5;
  for (int row = 0; row <= steps; ++row)
    for (int column = -steps; column <= steps; ++column) {
      const float down = static_cast<float>(row) / steps;  // 0 at the top
      const float aside = 0.46f * column / steps * (0.25f + 0.75f * down);
      const float middle = box.Center().x * scale;
      const Vec2 point =
          foot + Vec2{middle + aside * box.size.x * scale, box.min.y * scale * (1 - down)};
      const bool isFree = terrain.FromPlace(point) > -14 && terrain.FromRoad(point) > 5 &&
                          terrain.FromWater(point) > 6;
      if (!isFree) return false;
    }
  return true;
}

// Returns whether one of the small things of the plan is at a point.
bool HasDetail(Vec2 ground) {
  return std::ranges::any_of(Yunze::details, [=](const Yunze::Detail& detail) {
    return PartOfOval(ground, detail.ground, /*half=*/{44, 26}) < 1;
  });
}

bool IsInRange(Vec2 point) {
  return std::ranges::any_of(Yunze::ranges,
                             [=](const Yunze::Area& area) { return PartIn(area, point) > 0.45f; });
}

// Returns the invisible form of a colour, to which a drawing can fade.
std::string Transparent(Color color) {
  return HexOf(WithOpacity(color, 0));
}

Options OptionsOfMountains(Vec2 foot) {
  const Yunze::Colors colors = ColorsAt(foot);
  const Color light = Mix(colors.slope, lightPaper, 0.55f), dark = Darker(colors.peak, 0.3f);
  const Color mist = Mix(colors.ground, lightPaper, 0.5f);
  return {{"cap", HexOf(colors.peak)},   {"cap-none", Transparent(colors.peak)},
          {"rock", HexOf(colors.slope)}, {"foot", Transparent(colors.ground)},
          {"light", HexOf(light)},       {"light-none", Transparent(light)},
          {"dark", HexOf(dark)},         {"dark-none", Transparent(dark)},
          {"mist", HexOf(mist)},         {"line", HexOf(Darker(colors.peak, 0.55f))}};
}

Options OptionsOfMound(Vec2 foot) {
  const Color grass = Mix(ColorsAt(foot).ground, Rgb(0x9dbb74), 0.25f);
  const Color light = Mix(grass, lightPaper, 0.4f), dark = Darker(grass, 0.18f);
  return {{"grass", HexOf(grass)},
          {"grass-none", Transparent(grass)},
          {"light", HexOf(light)},
          {"light-none", Transparent(light)},
          {"dark", HexOf(dark)},
          {"dark-none", Transparent(dark)},
          {"line", HexOf(Darker(grass, 0.5f))}};
}

// Places mountains or mounds all over the land, so that they stand close together but not in each
// other.
class Heights {
 public:
  Heights(const Terrain& terrain, std::vector<Thing>& things) : terrain(terrain), things(things) {}

  // Adds as many as there is room for, first the largest. `isWanted` says where, and `optionsAt`
  // which colours they have there. The larger `distance` is, the farther they are apart.
  void Fill(std::span<const Landform> kinds, std::initializer_list<float> scales, float distance,
            const auto& isWanted, const auto& optionsAt) {
    for (const float scale : scales)
      for (float y = 50; y < Yunze::size.y + 60; y += 22)
        for (float x = -20; x < Yunze::size.x + 20; x += 30) {
          ++seed;
          const Vec2 foot = Vec2{x, y} + Vec2{Random(seed, 1), Random(seed, 2)} * 14;
          const float random = 0.5f + 0.499f * Random(seed, 3);  // from 0 to 1
          const auto& [drawing, box] = kinds[static_cast<size_t>(random * kinds.size())];
          const float width = box.size.x * scale;
          if (!isWanted(foot) || IsTooNear(foot, width, distance) ||
              !HasRoom(terrain, foot, box, scale))
            continue;
          feet.push_back({foot, width});
          things.push_back({drawing, foot, box, scale, optionsAt(foot)});
        }
  }

 private:
  bool IsTooNear(Vec2 foot, float width, float distance) const {
    return std::ranges::any_of(feet, [=](const PointWithWidth& other) {
      const Vec2 away = foot - other.place;
      return std::hypot(away.x / (0.32f * (width + other.width)), away.y / 42) < distance;
    });
  }

  const Terrain& terrain;
  std::vector<Thing>& things;
  std::vector<PointWithWidth> feet;
  int seed = 0;
};

void RaiseMountains(const Terrain& terrain, std::vector<Thing>& things) {
  Heights heights(terrain, things);
  const auto isInPlain = [](Vec2 foot) {
    return !IsInRange(foot) && !HasDetail(foot) &&
           Cloud(foot.x / 90, foot.y / 90, /*seed=*/641) > 0.2f;
  };
  const auto isWild = [](Vec2 foot) { return IsInRange(foot) && !HasDetail(foot); };
  heights.Fill(mountains, {1.3f, 1.05f, 0.8f, 0.6f, 0.45f}, /*distance=*/1.1f, isWild,
               OptionsOfMountains);
  heights.Fill(mounds, {1, 0.8f, 0.6f}, /*distance=*/1.4f, isInPlain, OptionsOfMound);
}

// The first three have no pines.
constexpr Landform groves[] = {{"grove1", {{-39.8f, -54.4f}, {85, 66.4f}}},
                               {"grove2", {{-34, -47.4f}, {72, 59.4f}}},
                               {"grove5", {{-47.1f, -56.4f}, {103, 68.4f}}},
                               {"grove3", {{-36.7f, -47.2f}, {80, 59.2f}}},
                               {"grove4", {{-41.9f, -45.4f}, {91, 57.4f}}}};
constexpr Landform bamboo = {"grove6", {{-24, -44}, {52, 56}}};

// Returns a group of trees.
Thing WoodAt(Vec2 ground, int seed) {
  const Color leaves = Mix(ColorsAt(ground).leaves, lightPaper, 0.08f * (1 + Random(seed, 4)));
  const Color needles = Mix(leaves, Rgb(0x4f8070), 0.7f);
  const bool isColorful = leaves.r > leaves.g;  // such as maples, among which no pines grow
  const Options options{{"leaves", HexOf(leaves)},
                        {"needles", HexOf(needles)},
                        {"line", HexOf(Darker(Mix(leaves, needles, 0.4f), 0.6f))}};
  const bool isOfBamboo = PartIn(Yunze::bambooGrove, ground) > 0.5f;
  const size_t kinds = isColorful ? 3 : std::size(groves);
  const auto& [drawing, box] = isOfBamboo ? bamboo : groves[static_cast<size_t>(seed) * 7 % kinds];
  return {drawing, ground, box, 0.8f + 0.1f * Random(seed, 5), options};
}

// Returns whether there are trees at a point: in woods, near mountains, and here and there in the
// plain.
bool HasTrees(Vec2 ground) {
  const bool isInWood = std::ranges::any_of(
      Yunze::woods, [=](const Yunze::Area& area) { return PartIn(area, ground) > 0.4f; });
  const float more = isInWood ? 0.7f : IsInRange(ground) ? 0.1f : 0;
  return Cloud(ground.x / 150, ground.y / 105, /*seed=*/601) + more > 0.4f;
}

// Returns whether a point is behind mountains or a mound, whose misty feet would let trees there
// shine through.
bool IsBehind(const std::vector<Thing>& things, Vec2 ground) {
  return std::ranges::any_of(things, [=](const Thing& thing) {
    const Vec2 away = (ground - thing.ground) * (1 / thing.scale);
    const float deepest = 0.6f * thing.box.min.y;  // above its foot, so it is negative
    const float half = 0.45f * thing.box.size.x;
    return std::abs(away.x - thing.box.Center().x) < half && away.y < 0 && away.y > deepest;
  });
}

void PlantWoods(const Terrain& terrain, std::vector<Thing>& things) {
  const std::vector<Thing> heights = things;
  constexpr Vec2 spacing{34, 17};
  int seed = 0;
  for (float y = 20; y < Yunze::size.y + 30; y += spacing.y)
    for (float x = 0; x < Yunze::size.x; x += spacing.x) {
      ++seed;
      const Vec2 ground = Vec2{x, y} + Vec2{Random(seed, 1), Random(seed, 2)} * spacing * 0.6f;
      if (HasTrees(ground) && IsFree(terrain, ground, /*width=*/32) && !HasDetail(ground) &&
          !IsBehind(heights, ground))
        things.push_back(WoodAt(ground, seed));
    }
}

// Scatters stones and reeds along rivers, lakes and the sea.
void LineShores(const Terrain& terrain, std::vector<Thing>& things) {
  constexpr float spacing = 13;
  int seed = 5000;
  for (float y = 0; y < Yunze::size.y; y += spacing)
    for (float x = 0; x < Yunze::size.x; x += spacing) {
      ++seed;
      const Vec2 ground = Vec2{x, y} + Vec2{Random(seed, 1), Random(seed, 2)} * (spacing / 2);
      const bool isOnShore = std::abs(terrain.FromWater(ground) - 3) < 4;
      const bool isFree = terrain.FromRoad(ground) > 16 && terrain.FromPlace(ground) > -30;
      const float density = Cloud(x / 40, y / 40, /*seed=*/651) + 0.5f * Random(seed, 3);
      if (isOnShore && isFree && density > 0.3f)
        things.push_back({seed % 3 == 0 ? "stones" : "reeds",
                          ground,
                          boxOfDetail,
                          0.5f + 0.1f * Random(seed, 4),
                          {}});
    }
}

// Adds mist at the feet of large mountains, so that each range stands out from the one behind it.
void SpreadMist(std::vector<Thing>& things) {
  constexpr Rect boxOfMist{{-150, -30}, {300, 60}};
  constexpr float leastScale = 0.8f;
  std::vector<Thing> mist;
  for (const Thing& thing : things)
    if (thing.drawing.starts_with("mount") && thing.scale >= leastScale)
      mist.push_back({"mist", thing.ground + Vec2{0, 6}, boxOfMist, 0.8f * thing.scale, {}});
  things.insert(things.end(), mist.begin(), mist.end());
}

// A wooden bridge, which rises in its middle. Like all buildings, it is seen from above at an
// angle, so what leads away from the viewer looks shorter.
class Bridge {
 public:
  Bridge(Vec2 from, Vec2 to) : from(from), to(to) {
    const Vec2 way = to - from;
    const Vec2 onGround{way.x, way.y / foreshortening};  // as seen from straight above
    const Vec2 aside = Vec2{-onGround.y, onGround.x} * (halfWidth / Length(onGround));
    toNearSide = {aside.x, aside.y * foreshortening};
    if (toNearSide.y < 0) toNearSide = toNearSide * -1;
  }

  // What is farther away comes first, since the rest covers it.
  void Paint(Brush& brush) const {
    PaintGround(brush);
    PaintRail(brush, toNearSide * -1);
    PaintPlanks(brush);
    PaintRail(brush, toNearSide);
  }

 private:
  static constexpr float foreshortening = 0.52f, halfWidth = 8.5f;
  static constexpr Color outline = Rgb(0x4a2f28);

  // Returns a point in the middle of the planks: 0 is at one bank, 1 at the other. The bridge is
  // almost flat, because the dashes of the road go straight on behind it.
  Vec2 At(float part) const {
    const float height = 0.12f * std::abs(to.x - from.x);
    return from + (to - from) * part + Vec2{0, height * (0.5f - 4 * part * (1 - part))};
  }

  // Returns how many lines across the bridge lie so close together that there are no gaps.
  float TouchingLines() const { return std::floor(2 * Length(to - from)); }

  // Paints the trodden ground at both ends, and the shadow of the bridge on the water.
  void PaintGround(Brush& brush) const {
    for (const Vec2 bank : {from, to})
      brush.Fill(Oval(bank, {13, 8}), WithOpacity(Rgb(0xefdfb4), 0.9f), /*softness=*/6);
    const float lines = TouchingLines();
    for (float i = 0; i <= lines; ++i) {
      const Vec2 below{(from + (to - from) * (i / lines)) + Vec2{5, 7}};
      brush.DrawLine(below - toNearSide, below + toNearSide, 2, WithOpacity(Rgb(0x2f5866), 0.12f));
    }
  }

  // Paints the planks, and below their near edge the beam that carries them.
  void PaintPlanks(Brush& brush) const {
    constexpr Color wood = Rgb(0xd9b385), joint = Rgb(0x94694a), beam = Rgb(0x7d5138);
    const float lines = TouchingLines();
    for (float i = 0; i <= lines; ++i) {
      const Vec2 edge = At(i / lines) + toNearSide;
      brush.DrawLine(edge, edge + Vec2{0, 4}, 2, outline);
    }
    PaintAcross(brush, lines, /*width=*/3, outline);
    for (float i = 1; i < lines; ++i) {
      const Vec2 edge = At(i / lines) + toNearSide;
      brush.DrawLine(edge + Vec2{0, 1.5f}, edge + Vec2{0, 3.4f}, 1, beam);
    }
    PaintAcross(brush, lines, /*width=*/1.4f, wood);
    constexpr float widthOfPlank = 5;
    PaintAcross(brush, std::floor(Length(to - from) / widthOfPlank), /*width=*/0.8f, joint);
  }

  // Draws lines from one side of the bridge to the other, at equal distances.
  void PaintAcross(Brush& brush, float lines, float width, Color color) const {
    for (float i = 0; i <= lines; ++i) {
      const Vec2 middle = At(i / lines);
      brush.DrawLine(middle - toNearSide, middle + toNearSide, width, color);
    }
  }

  // Paints the rail on one side. `side` leads there from the middle of the planks.
  void PaintRail(Brush& brush, Vec2 side) const {
    constexpr Color red = Rgb(0xc0523f);
    constexpr float posts = 6, height = 6.5f;
    for (const auto& [wider, color] : {std::pair{1.5f, outline}, std::pair{0.0f, red}}) {
      for (float i = 0; i <= posts; ++i) {
        const Vec2 foot = At(i / posts) + side;
        const bool isAtEnd = i == 0 || i == posts;
        brush.DrawLine(foot, foot - Vec2{0, isAtEnd ? height + 2.5f : height},
                       (isAtEnd ? 2.2f : 1.3f) + wider, color);
      }
      constexpr float pieces = 16;
      for (const float above : {height - 0.5f, height / 2})
        for (float i = 0; i < pieces; ++i)
          brush.DrawLine(At(i / pieces) + side - Vec2{0, above},
                         At((i + 1) / pieces) + side - Vec2{0, above}, 1.2f + wider, color);
    }
  }

  Vec2 from, to, toNearSide;  // toNearSide: from the middle of the planks to their edge
};

}  // namespace

// Returns the colours that mountains, trees and grass have at a point.
Options OptionsAt(Vec2 point) {
  Options options = OptionsOfMountains(point);
  const Color leaves = ColorsAt(point).leaves;
  options["leaves"] = HexOf(leaves);
  options["needles"] = HexOf(Mix(leaves, Rgb(0x4f8070), 0.7f));
  options["ground"] = HexOf(ColorsAt(point).ground);
  options["grass"] = HexOf(Mix(ColorsAt(point).ground, Rgb(0x9dbb74), 0.25f));
  options["grass-none"] = Transparent(Mix(ColorsAt(point).ground, Rgb(0x9dbb74), 0.25f));
  return options;
}

void PaintBridges(Brush& brush) {
  for (const RoadOnLand& road : RoadsOnLand()) {
    const std::vector<Polyline> parts = PartsOfRoadTo(road.place);
    for (size_t i = 1; i < parts.size(); ++i)
      Bridge(parts[i - 1].points.back(), parts[i].points.front()).Paint(brush);
  }
}

void CoverFeet(Brush& brush, const Terrain& terrain, const std::vector<Vec2>& foot) {
  for (const Vec2 point : foot) {
    if (terrain.FromWater(point) < 5 || terrain.FromRoad(point) < 3) continue;
    const Color grass = Mix(ColorsAt(point).ground, lightPaper, 0.35f);
    brush.Fill(Oval(point + Vec2{0, 4}, {9, 4}), WithOpacity(grass, 0.8f), /*softness=*/5);
  }
}

void PaintScenery(Brush& brush, const Terrain& terrain) {
  std::vector<Thing> things;
  RaiseMountains(terrain, things);
  PlantWoods(terrain, things);
  LineShores(terrain, things);
  SpreadMist(things);
  for (const auto& [drawing, ground, scale] : Yunze::details)
    things.push_back({drawing, ground, boxOfDetail, scale, {}});
  for (const Vec2 boat : Yunze::boats) things.push_back({"junk", boat, boxOfBoat, 0.8f, {}});
  // What is nearer covers what is behind it.
  std::ranges::stable_sort(things, {}, [](const Thing& thing) { return thing.ground.y; });
  Layer scenery(brush);
  Brush onLayer = scenery.Painter();
  for (const Thing& thing : things) PaintThing(onLayer, thing);
  // The ground shines through, so that the places stand out.
  brush.FillRect(brush.Whole(), [&](float x, float y) {
    return WithOpacityTimes(scenery.At({x, y}), 0.6f);
  });
}
