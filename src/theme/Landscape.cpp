#include "theme/Landscape.h"

#include "theme/Curves.h"
#include "theme/Drawing.h"
#include "theme/Grounds.h"
#include "theme/Landmarks.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

using namespace Palette;
constexpr float pi = 3.1416f;

// Paints a pagoda with a spire, which stands on the point `foot`.
void PaintPagoda(Brush& brush, Vec2 foot, float height, Color color) {
  const Rect place{foot - Vec2{height / 2, height}, {height, height}};
  PaintDrawing(brush, "places/far-pagoda", place, {{"tone", InkOf(color)}});
}

// Paints a flat tuft of pine needles: an oval with a rough edge, which is still flatter below.
// `half` is half of its width.
static void PaintNeedles(Brush& brush, Vec2 middle, float half, Color color, int seed) {
  const float halfHeight = 0.3f * half;
  const auto needles = [=](float x, float y) {
    const float across = (x - middle.x) / half, down = (y - middle.y) / halfHeight;
    const float away = std::hypot(across, down > 0 ? 1.3f * down : down);  // 1 on the edge
    return (away - 1) * halfHeight + 1.6f * Noise(x / 4, y / 3, seed);
  };
  const Vec2 reach{half * 1.2f, halfHeight * 1.2f + 3};
  brush.FillWithin(RectAround(middle, reach), needles, color);
}

// Paints a pine, which stands on the point `foot`: a trunk with four tufts of needles. `lean` is
// how far it leans to the right, as a part of its height.
void PaintPine(Brush& brush, Vec2 foot, float height, float lean, Color color) {
  const Vec2 top = foot + Vec2{lean * height, -height};
  brush.FillWithin(Around({foot, top}, 0.05f * height + 2),
                   Rough(Line(foot, top, height * 0.045f), 0.8f, /*seed=*/4), color);
  struct Tuft {
    float down, aside, halfWidth;  // down the trunk, and as parts of the pine's height
  };
  constexpr Tuft tufts[] = {
      {0, 0.02f, 0.15f}, {0.17f, -0.10f, 0.24f}, {0.34f, 0.13f, 0.30f}, {0.51f, -0.05f, 0.34f}};
  int seed = 7;
  for (const auto [down, aside, halfWidth] : tufts) {
    const Vec2 middle = top + (foot - top) * down + Vec2{aside * height, 0};
    PaintNeedles(brush, middle, halfWidth * height, color, seed++);
  }
}

// Paints a pale sky with a red sun, of which this is the middle and the radius.
void PaintSky(Brush& brush, Vec2 sun, float radius) {
  const float height = brush.Size().y;
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {  // paler downwards, with clouds
               const Color air = Mix(Rgb(0xe6d3ae), lightPaper, std::min(1.0f, 1.9f * y / height));
               return Mix(air, shade, 0.10f * Cloud(x / 260, y / 130, /*seed=*/3));
             }));
  const auto red = [=](float, float y) {      // paler downwards, too
    const float down = (y - sun.y) / radius;  // -1 and 1 on the sun's edge
    return Thin(Mix(Rgb(0xc23a2a), Rgb(0xe08a5e), 0.5f + 0.5f * down), 0.92f);
  };
  brush.Fill(Disc(sun, radius * 1.2f), Thin(sealRed, 0.14f), /*softness=*/radius * 1.4f);  // glow
  brush.Fill(Disc(sun, radius), red, /*softness=*/1.5f);
}

namespace {

// Paints a distant bird: one bent stroke for each wing. Its right wing is higher, as in a turn.
void PaintBird(Brush& brush, Vec2 body, float wingLength) {
  for (const Vec2 wing : {Vec2{-0.9f, -0.30f}, {0.9f, -0.45f}}) {
    const Vec2 tip = body + wing * wingLength;
    const Vec2 bend = body + Vec2{0.45f * wing.x, -0.62f} * wingLength;
    const Curve stroke{body, bend, tip, /*startWidth=*/2.0f, /*endWidth=*/0.5f};
    brush.FillWithin(Around({body, bend, tip}, /*margin=*/3), Stroke(stroke), Thin(ink, 0.75f));
  }
}

// The nearest ridges rise at both sides, so that the mist in the valley between them stays free.
constexpr Ridge ridges[] = {
    // base, height, width, colour, opacity, seed, gap, pagoda, rocks
    {0.36f, 0.15f, 0.30f, Rgb(0xa9b0a8), 0.55f, 27},
    {0.47f, 0.20f, 0.25f, Rgb(0x83908a), 0.75f, 34, 0, 0.333f, 0.25f},
    {0.58f, 0.17f, 0.28f, Rgb(0x5b6b66), 0.85f, 41, 0, 0, 0.45f},
    {0.74f, 0.19f, 0.24f, Rgb(0x42524f), 0.90f, 48, 0.4f, 0, 0.6f},
    {0.92f, 0.20f, 0.26f, Rgb(0x2c3836), 0.95f, 55, 0.7f, 0, 0.7f}};

// A picture that is only a strip on a page has fewer ridges, since more would look like stripes.
constexpr Ridge lowRidges[] = {
    // base, height, width, colour, opacity, seed, gap, pagoda, rocks
    {0.52f, 0.26f, 0.20f, Rgb(0xb4b9ae), 0.55f, 27},
    {0.64f, 0.42f, 0.17f, Rgb(0x8b9791), 0.75f, 34, 0, 0.333f, 0.3f},
    {0.80f, 0.46f, 0.21f, Rgb(0x5b6b66), 0.88f, 44, 0.55f, 0, 0.55f},
    {1.12f, 0.72f, 0.24f, Rgb(0x33423f), 0.95f, 261, 0.98f, 0, 0.7f}};

// Tells whether a picture of this size is such a strip.
bool IsStrip(Vec2 size) {
  return size.y < size.x;
}

std::span<const Ridge> RidgesFor(Vec2 size) {
  if (IsStrip(size)) return lowRidges;
  return ridges;
}

// Returns the size of details, which are smaller in a small picture.
float DetailSize(Vec2 size) {
  return std::min(size.x, size.y * 1.4f) / 640;
}

// Where the sun is, and the cultivator who flies past it.
Vec2 SunIn(Vec2 size) {
  return size * Vec2{0.70f, 0.275f};
}

// Paints a flat stroke that is thickest in its middle, and ends in two points.
void PaintDash(Brush& brush, Vec2 middle, float length, float thickness, Color color) {
  const auto dash = [=](float x, float y) {
    const float out = (x - middle.x) / (length / 2);  // -1 and 1 at the ends
    return std::abs(y - middle.y) - thickness / 2 * (1 - out * out);
  };
  const Vec2 half{length / 2, thickness / 2 + 1};
  brush.FillWithin(RectAround(middle, half), dash, color);
}

constexpr Ridge shores[] = {
    // base, height, width, colour, opacity, seed, gap
    {0.425f, 0.17f, 0.27f, Rgb(0xb0b5aa), 0.50f, 61, 0.75f},
    {0.465f, 0.19f, 0.24f, Rgb(0x8a968e), 0.72f, 34, 0.80f},
    {0.492f, 0.09f, 0.31f, Rgb(0x64736d), 0.80f, 72, 0.60f}};

// Paints a paper lantern that glows in the sky. It has a round top, and is narrower below.
void PaintSkyLantern(Brush& brush, Vec2 middle, float halfWidth) {
  const auto lantern = [=](float x, float y) {
    const float down = (y - middle.y) / halfWidth;  // negative above the middle
    constexpr float top = -1.15f, foot = 1.15f, domeBegins = -0.35f;
    const float dome = std::clamp((domeBegins - down) / (domeBegins - top), 0.0f, 1.0f);
    const float half = halfWidth * (0.82f - 0.16f * down) * std::sqrt(1 - dome * dome);
    const float outside = std::max(top - down, down - foot) * halfWidth;  // above or below it
    return std::max(std::abs(x - middle.x) - half, outside);
  };
  const auto paper = [=](float, float y) {  // lit by the flame at its foot
    return Mix(Rgb(0xd2502c), Rgb(0xffdf8e), 0.5f + 0.45f * (y - middle.y) / halfWidth);
  };
  brush.FillDisc(middle, halfWidth * 1.3f, Thin(Rgb(0xf0a04a), 0.30f), /*softness=*/halfWidth * 4);
  brush.FillWithin(SquareAround(middle, 3 * halfWidth), lantern, paper, /*softness=*/1.2f);
}

constexpr Color slate = Rgb(0x57615b), lightStone = Rgb(0x8b958c), doorway = Rgb(0x232a28);

constexpr float farOutside = 20;  // what a shape returns for points that are surely outside

// Paints smoke that rises from a beacon fire. It gets wider and thinner, and the wind drives it to
// the right.
void PaintSmoke(Brush& brush, Vec2 fire, float unit, float phase) {
  const auto up = [=](float y) { return (fire.y - y) / (170 * unit); };  // 1 where the smoke ends
  const auto smoke = [=](float x, float y) {
    const float part = up(y);
    if (part < 0 || part > 1) return farOutside;
    const float drift = (46 * part * part + 8 * std::sin(9 * part + phase)) * unit;
    const float half = (4 + 17 * part) * (1 - part * part) * unit;
    return std::abs(x - fire.x - drift) - half;
  };
  const auto soot = [=](float, float y) { return Thin(Rgb(0x4a4f4c), 0.62f * (1 - up(y))); };
  const Rect air{fire - Vec2{60, 180} * unit, Vec2{160, 200} * unit};
  brush.FillWithin(air, smoke, soot, /*softness=*/9 * unit);
}

// Paints the flame of a beacon fire, with its glow.
void PaintFlame(Brush& brush, Vec2 fire, float unit) {
  const Vec2 foot = fire + Vec2{0, 4} * unit;
  const auto flame = [=](float x, float y) {
    const float up = (foot.y - y) / (38 * unit);  // 0 at the foot, 1 at the tip
    if (up < 0 || up > 1) return farOutside;
    const float sway = 5 * unit * std::sin(5 * up);
    const float half = 13 * unit * std::sqrt(up + 0.06f) * (1 - up);  // widest near the foot
    return std::abs(x - foot.x - sway) - half;
  };
  const auto heat = [=](float, float y) {  // yellow at the foot, red at the tip
    return Mix(Rgb(0xffd36b), Rgb(0xd23a24), std::min(1.0f, (foot.y - y) / (34 * unit)));
  };
  brush.Fill(Disc(fire, 20 * unit), Thin(Rgb(0xf0803a), 0.55f), /*softness=*/42 * unit);
  brush.FillWithin({foot - Vec2{20, 40} * unit, Vec2{40, 40} * unit}, flame, heat,
                   /*softness=*/2 * unit);
}

// Paints a tower on a wall, with a door and battlements. Returns where the fire on its roof burns.
Vec2 PaintWatchtower(Brush& brush, Vec2 foot, float unit) {
  const Rect tower{foot - Vec2{19, 58} * unit, Vec2{38, 62} * unit};
  const Vec2 top{foot.x, tower.min.y};
  const auto block = [&](Vec2 corner, Vec2 size, Color color, float radius = 0) {
    brush.Fill(Box({top + corner * unit, size * unit}, radius * unit), color);
  };
  brush.Fill(Rough(Box(tower, unit), 0.5f), Interpolated([=](float x, float) {  // lit from the left
               return Mix(lightStone, slate, (x - top.x) / (32 * unit) + 0.5f);
             }));
  for (const float battlement : {-14.0f, 0.0f, 14.0f}) block({battlement - 5, -7}, {10, 9}, slate);
  block({-4, 16}, {8, 13}, doorway, /*radius=*/4);
  return top - Vec2{0, 6} * unit;
}

// Paints a cultivator who flies past the sun on a sword.
void PaintSwordRider(Brush& brush) {
  const Vec2 size = brush.Size(), half = Vec2{60, 45} * DetailSize(size);
  PaintDrawing(brush, "places/sword-rider",
               {SunIn(size) - Vec2{0, 0.005f} * size - half, half * 2});
}

}  // namespace

constexpr float sunRadius = 54;  // in details

// Paints mountains in the mist, and a cultivator who flies past the red sun.
void PaintMountains(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = DetailSize(size);
  PaintSky(brush, SunIn(size), sunRadius * unit);
  for (const Vec2 bird : {Vec2{0.36f, 0.245f}, {0.415f, 0.23f}, {0.46f, 0.252f}, {0.395f, 0.27f}})
    PaintBird(brush, bird * size, /*wingLength=*/11 * unit);
  for (const Ridge& ridge : RidgesFor(size)) PaintRidge(brush, ridge, unit);
  PaintSwordRider(brush);
}

// Paints small pines on the nearest slopes, to the left and right of the valley.
static void PaintPinesOnSlopes(Brush& brush) {
  const Vec2 size = brush.Size();
  for (const float place : {0.055f, 0.10f, 0.135f, 0.20f, 0.83f, 0.875f, 0.945f}) {
    const float x = place * size.x, chance = Noise(60 * place, 0, /*seed=*/65);  // from -1 to 1
    const Vec2 foot{x, Crest(std::end(ridges)[-1], size, x) + 7};
    PaintPine(brush, foot, 54 + 20 * chance, /*lean=*/0.12f * chance, Rgb(0x27322f));
  }
}

// Paints the usual background of a page. If it is only a strip, it has one large pine in front.
void PaintHills(Brush& brush) {
  PaintMountains(brush);
  const Vec2 size = brush.Size();
  if (IsStrip(size))
    PaintCrookedPine(brush, Vec2{0.045f, 0.82f} * size, 0.5f * size.y, /*reachesRight=*/true);
  else
    PaintPinesOnSlopes(brush);
}

// Paints the red light of the evening over the hills, and the sun, which shines through it.
static void PaintEvening(Brush& brush) {
  const Vec2 size = brush.Size(), sun = SunIn(size);
  brush.Fill(Everywhere(), Interpolated([=](float, float y) {  // blue above, red below
               const float down = y / size.y;
               const float red = std::min(1.0f, 3.2f * down);  // 1 from a third of the height on
               return Thin(Mix(Rgb(0x3f4768), Rgb(0xd9683c), red),
                           std::max(0.0f, 0.62f - 0.95f * down));
             }));
  const float radius = sunRadius * DetailSize(size);
  const auto red = [=](float, float y) {    // only the sun's upper part stands out from the haze
    const float up = (sun.y - y) / radius;  // 1 at its upper edge
    return Thin(Rgb(0xd83a24), std::clamp(0.45f + 0.45f * up, 0.0f, 0.8f));
  };
  brush.Fill(Disc(sun, radius), red, /*softness=*/1.5f);
}

// Paints the hills in the evening, with lanterns that rise in a curve from the lower right to the
// middle. Distant ones are smaller.
void PaintFestival(Brush& brush) {
  PaintHills(brush);
  PaintEvening(brush);
  PaintSwordRider(brush);
  constexpr int lanterns = 9;
  constexpr float halfWidths[] = {12, 8.5f, 5.5f};  // of three lanterns each
  for (int i = 0; i < lanterns; ++i) {
    const float far = i / float(lanterns - 1);
    const Vec2 onCurve{0.79f - 0.42f * std::pow(far, 0.8f), 0.42f - 0.155f * std::pow(far, 1.6f)};
    const Vec2 drift{0.012f * Random(i, /*seed=*/61), 0.008f * Random(i, /*seed=*/62)};
    PaintSkyLantern(brush, (onCurve + drift) * brush.Size(), halfWidths[i / 3]);
  }
}

// Paints a long wall with battlements, which follows the hills. `top` returns the y position of its
// upper edge.
static void PaintLongWall(Brush& brush, auto top, float height, float unit) {
  const Vec2 size = brush.Size();
  const auto wall = [=](float x, float y) {
    const bool isBattlement = std::fmod(x, 12 * unit) < 7 * unit;
    const float edge = top(x) - (isBattlement ? 5 * unit : 0);
    return std::max(edge - y, y - top(x) - height);
  };
  const auto stone = [=](float x, float y) {  // darker downwards
    return Mix(lightStone, slate, std::clamp((y - top(x)) / height, 0.0f, 1.0f));
  };
  brush.FillWithin({{0, size.y * 0.45f}, {size.x, size.y * 0.35f}}, wall,
                   Interpolated(stone, /*spacing=*/2));
}

// Paints hills with a long wall on top, and beacon fires on its towers.
void PaintBeacons(Brush& brush) {
  PaintHills(brush);
  const Vec2 size = brush.Size();
  const float unit = DetailSize(size), height = 17 * unit;  // of the wall
  const Ridge& hills = RidgesFor(size)[2];                  // in the middle distance
  const auto top = [=](float x) { return Crest(hills, size, x) - 6 * unit; };
  PaintLongWall(brush, top, height, unit);
  for (const float place : {0.14f, 0.47f, 0.83f}) {  // from the left
    const float x = place * size.x;
    const Vec2 fire = PaintWatchtower(brush, {x, top(x) + height}, unit);
    PaintSmoke(brush, fire, unit, /*phase=*/place * 7);
    PaintFlame(brush, fire, unit);
  }
}

void PaintFarHills(Brush& brush, float foot) {
  const Ridge hills[] = {// base, height, width, colour, opacity, seed
                         {foot - 190, 150, 0.30f, Rgb(0xa9b0a8), 0.26f, 27},
                         {foot - 128, 130, 0.25f, Rgb(0x83908a), 0.27f, 34},
                         {foot - 58, 100, 0.34f, Rgb(0x5b6b66), 0.25f, 41}};
  for (const Ridge& ridge : hills) PaintRidgeInUnits(brush, ridge);
}

void PaintView(Brush& brush) {
  PaintHills(brush);
  brush.FadeEdges(26);
}

// Paints ripples on water below the horizon. Near ones are longer, thicker and further apart.
static void PaintRipples(Brush& brush, float horizon) {
  const Vec2 size = brush.Size();
  constexpr int ripples = 130;
  for (int i = 0; i < ripples; ++i) {
    const float near = std::pow(i / float(ripples), 1.5f);  // 0 at the horizon
    const float across = 0.5f + 0.75f * Random(i, /*seed=*/21);
    const Vec2 middle{across * size.x, horizon + 8 + near * (size.y - horizon)};
    const bool isLit = i % 3 == 0;
    const Color color = isLit ? Thin(lightPaper, 0.5f) : Thin(Rgb(0x5b6b66), 0.30f);
    PaintDash(brush, middle, /*length=*/26 + 110 * near, /*thickness=*/1.4f + 1.6f * near, color);
  }
}

// Paints the lake of the login screen at dawn, with the sun in the middle above the water.
void PaintLake(Brush& brush) {
  const Vec2 size = brush.Size();
  const float horizon = size.y * lakeHorizon;
  PaintSky(brush, {size.x / 2, horizon - 118}, /*radius=*/86);
  for (const Ridge& ridge : shores) PaintRidge(brush, ridge, /*unit=*/1);
  const auto water = [=](float x, float y) {  // light at the horizon, with flat bands of light
    const float near = std::max(0.0f, (y - horizon) / (size.y - horizon));
    const Color color = Mix(Rgb(0xeadfc4), Rgb(0x8fa39b), 0.95f * std::sqrt(near));
    return Mix(color, lightPaper, 0.25f + 0.3f * Noise(x / 190, y / 12, /*seed=*/5));
  };
  // The lake is wider than the picture, so that only its far shore is soft.
  const auto lake = Box({{-50, horizon}, {size.x + 100, size.y}});
  brush.FillWithin({{0, horizon - 14}, size}, lake, Interpolated(water, /*spacing=*/2),
                   /*softness=*/16);
  PaintRipples(brush, horizon);
}

// Paints the reflection of the sun on water: red dashes, which get shorter and paler downwards.
void PaintSunGlitter(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float step = 7.5f;
  for (float y = 4; y < size.y - 3; y += step) {
    const float down = y / size.y, aside = 9 * Noise(y / 5, 4, /*seed=*/32);
    const float chance = 1 + 0.35f * Noise(y / 6, 0, /*seed=*/31);
    const float length = size.x * (0.78f - 0.25f * down) * chance;
    PaintDash(brush, {size.x / 2 + aside, y}, length, /*thickness=*/4.2f,
              Thin(Rgb(0xc8503a), 0.62f - 0.3f * down));
  }
}

// Returns how deep the rocks are below their highest point, in terraces. `way` counts the terraces
// from there to the water. Each slopes gently for a quarter of its depth, and ends in a steep wall.
static float DepthOfRocks(float way) {
  const float terrace = std::floor(way), along = way - terrace;
  return terrace + 0.25f * along + 0.75f * std::pow(along, 5.0f);
}

// Returns the y position of the rocks' upper edge for every unit of their width. They go down in
// terraces to the lake, which is on their right if they are on the left.
static std::vector<float> RockCrests(Vec2 size, bool isLeft, int seed) {
  constexpr float terraces = 3.75f;  // the picture ends within the last one
  std::vector<float> crests;
  for (float x = 0; x <= size.x + 1; ++x) {
    const float toWater = (isLeft ? x : size.x - x) / size.x;  // 1 at the water
    const float way = terraces * toWater + 0.2f * Noise(x / 20, 1, seed);
    const float bumps = 5 * Noise(x / 22, 2, seed) + 3 * Noise(x / 6, 3, seed);
    const float highest = 0.30f * size.y, terraceHeight = 0.21f * size.y;
    crests.push_back(highest + terraceHeight * DepthOfRocks(std::max(0.0f, way)) + bumps);
  }
  return crests;
}

// Paints the pines on the rocks beside the lake, and the pagoda on the right side. `standingAt`
// returns a point on the rocks for a part of their width.
static void PaintThingsOnRocks(Brush& brush, bool isLeft, auto standingAt) {
  constexpr Color shadow = Rgb(0x3b4744);
  if (isLeft) {
    PaintCrookedPine(brush, standingAt(0.26f), /*height=*/118, /*reachesRight=*/true);
    PaintPine(brush, standingAt(0.64f), /*height=*/50, /*lean=*/0.25f, shadow);
  } else {
    PaintPagoda(brush, standingAt(0.70f), /*height=*/108, shadow);
    PaintPine(brush, standingAt(0.34f), /*height=*/56, /*lean=*/-0.25f, shadow);
  }
}

// Paints the rocks on one side of the lake, which get lighter downwards and end in mist, and what
// stands on them.
void PaintRocks(Brush& brush, bool isLeft) {
  const Vec2 size = brush.Size();
  const int seed = isLeft ? 81 : 93;
  const std::vector<float> crests = RockCrests(size, isLeft, seed);
  const auto crest = [&](float x) { return crests[static_cast<int>(x)]; };
  PaintThingsOnRocks(brush, isLeft, [&](float part) {
    const float x = part * size.x;
    return Vec2{x, crest(x) + 7};  // a little below the edge, so that the rocks hide its foot
  });
  const auto stone = [&](float x, float y) {
    const float down = (y - crest(x)) / (size.y - crest(x) + 1);  // 0 at the edge, 1 at the bottom
    const float clefts = Noise(x / 13, y / 60, seed + 4) + 0.6f * Noise(x / 5, y / 30, seed + 5);
    const float light = std::clamp(0.1f + 0.55f * down + 0.18f * clefts, 0.0f, 1.0f);
    const float seen = std::clamp(1.25f * (1 - down) - 0.04f, 0.0f, 1.0f);  // 0 in thick mist
    const float opacity = 0.96f * seen * (2 - seen);  // hardly changes where the mist begins
    return Thin(Mix(Rgb(0x2d3735), Rgb(0x84928b), light), opacity);
  };
  brush.Fill(Below(crest), stone);
}

// Paints high grass at both ends of the shore. The outermost tufts are the highest.
static void PaintShoreGrass(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  constexpr int tuftsPerSide = 9;
  for (int i = 0; i < 2 * tuftsPerSide; ++i) {  // one on each side in turn
    const bool isLeft = i % 2;
    const int before = i / 2;  // how many stand further outwards
    const float inwards = 130.0f * before / tuftsPerSide, chance = Random(i, /*seed=*/41);
    const float x = (isLeft ? inwards : size.x - inwards) + 8 * chance;
    const float foot = size.y * (0.30f + 0.0007f * inwards);
    PaintTuft(brush, {x, foot}, /*height=*/62 - 0.26f * inwards + 12 * chance, color, /*seed=*/i);
  }
}

// Paints the near shore of the lake, which is dark and lowest in the middle.
void PaintShore(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr Color dark = Rgb(0x222a29);
  PaintShoreGrass(brush, dark);
  const auto edge = [=](float x) {
    const float side = 2 * x / size.x - 1;  // from -1 to 1
    const float bumps = 6 * Noise(x / 60, 0, /*seed=*/44) + 2 * Noise(x / 9, 1, /*seed=*/45);
    return size.y * (0.40f - 0.16f * side * side) + bumps;
  };
  const auto earth = [=](float x, float y) {  // gets darker downwards
    const float stains = 0.2f * Noise(x / 40, y / 8, /*seed=*/46);
    return Mix(Rgb(0x35403e), dark, std::clamp(1.3f * y / size.y + stains, 0.0f, 1.0f));
  };
  brush.Fill(Below(edge), Interpolated(earth), /*softness=*/5);
}

// Paints a bank of mist, which is thickest in the middle and has no visible edges.
void PaintMist(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto mist = [size](float x, float y) {
    const float across = std::sin(pi * x / size.x), down = std::sin(pi * y / size.y);  // 0 at edges
    const float billows = 0.55f + 0.75f * Cloud(x / 150, y / 50, /*seed=*/51);
    return Thin(lightPaper, 0.85f * std::clamp(billows * down * std::sqrt(across), 0.0f, 1.0f));
  };
  brush.Fill(Everywhere(), Interpolated(mist));
}

// Paints a ring of small waves on water: a light line, and a dark one inside it.
void PaintRipple(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const auto ring = [=](float inset) {  // `inset` is its distance from the picture's sides
    const Vec2 half = middle - Vec2{inset, 0.4f * inset};  // flat, as one sees water
    return Outline(Oval(middle, half), /*width=*/1.6f);
  };
  brush.Fill(ring(4), Thin(lightPaper, 0.95f), /*softness=*/1.5f);
  brush.Fill(ring(11), Thin(Rgb(0x5b6b66), 0.45f), /*softness=*/1.5f);
}

// Paints a flying bird, each wing of which has a joint. `wings` is how high they are, from -1
// (down) to 1 (up).
void PaintBirdInFlight(Brush& brush, float wings) {
  const Vec2 size = brush.Size(), body = size * 0.5f;
  for (const float side : {-1.0f, 1.0f}) {
    const Vec2 joint = body + Vec2{0.22f * side, -0.26f * wings} * size;
    const Vec2 tip = joint + Vec2{0.24f * side, 0.10f - 0.06f * wings} * size;
    brush.Fill(Line(body, joint, /*width=*/2.1f), Thin(ink, 0.8f));
    brush.Fill(Line(joint, tip, /*width=*/1.4f), Thin(ink, 0.75f));
  }
}

// Paints a leaf that tumbles in the wind. `turn` is how far it has turned, from 0 to 1, and changes
// its colour, too.
void PaintLeaf(Brush& brush, float turn) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float angle = turn * 2 * pi, half = middle.x - 1.5f;  // from the middle to a tip
  // One sees it from its flat side three times in a full turn, and from its edge in between.
  const float halfWidth = half * (0.25f + 0.3f * std::abs(std::cos(angle * 1.5f)));
  const Vec2 along{std::cos(angle), std::sin(angle)};
  const auto leaf = [=](float x, float y) {
    const Vec2 here = Vec2{x, y} - middle;
    const float part = (here.x * along.x + here.y * along.y) / half;  // -1 and 1 at the tips
    const float fromMidrib = std::abs(here.y * along.x - here.x * along.y);
    return fromMidrib - halfWidth * (1 - part * part);
  };
  brush.Fill(leaf, Mix(sealRed, Rgb(0xd9772e), turn));
}
