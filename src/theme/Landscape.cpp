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

// Paints a pine, which stands on the point `foot`. `lean` is how far it leans to the side.
void PaintPine(Brush& brush, Vec2 foot, float height, float lean, Color color) {
  const Vec2 top = foot + Vec2{lean * height, -height};
  const Rect region{{std::min(foot.x, top.x) - height * 0.5f, top.y - height * 0.15f},
                    {height + std::abs(lean) * height, height * 1.2f}};
  brush.FillWithin(region, Rough(Line(foot, top, height * 0.045f), 0.8f, 4), color);
  // The needles grow in four layers. These lengths are parts of the pine's height.
  constexpr float shifts[] = {0.02f, -0.10f, 0.13f, -0.05f};  // to the side
  constexpr float halfWidths[] = {0.15f, 0.24f, 0.30f, 0.34f};
  for (int i = 0; i < 4; ++i) {
    const Vec2 middle = top + (foot - top) * (0.17f * i) + Vec2{shifts[i] * height, 0};
    const float half = halfWidths[i] * height;
    const auto needles = [=](float x, float y) {  // a flat oval with a rough edge, negative inside
      const float dx = (x - middle.x) / half, dy = (y - middle.y) / (half * 0.30f);
      const float flatness = dy > 0 ? 1.7f : 1;                    // it is still flatter below
      const float away = std::sqrt(dx * dx + dy * dy * flatness);  // 1 on the oval's edge
      return (away - 1) * half * 0.3f + 1.6f * Noise(x / 4, y / 3, /*seed=*/7 + i);
    };
    brush.FillWithin(region, needles, color);
  }
}

void PaintSky(Brush& brush, Vec2 sun, float radius) {
  brush.Fill(Everywhere(), Interpolated([height = brush.Size().y](float x, float y) {
               const Color air = Mix(Rgb(0xe6d3ae), lightPaper, y / height * 1.9f);
               return Mix(air, shade, 0.10f * Cloud(x / 260, y / 130, 3));
             }));
  const auto glow = [=](float, float y) {
    return Thin(Mix(Rgb(0xc23a2a), Rgb(0xe08a5e), (y - sun.y + radius) / radius / 2), 0.92f);
  };
  brush.Fill(Disc(sun, radius * 1.2f), Thin(sealRed, 0.14f), radius * 1.4f);
  brush.Fill(Disc(sun, radius), glow, 1.5f);
}

namespace {

void PaintBird(Brush& brush, Vec2 at, float span) {
  for (const Vec2 wing : {Vec2{-0.9f, -0.30f}, {0.9f, -0.45f}}) {
    const Vec2 tip = at + wing * span, over = at + Vec2{0.45f * wing.x, -0.62f} * span;
    brush.FillWithin(Around({at, over, tip}, 3), Stroke({at, over, tip, 2.0f, 0.5f}),
                     Thin(ink, 0.75f));
  }
}

// The nearest ridges rise at both sides, so that the mist in the valley between them stays free.
constexpr Ridge ridges[] = {{0.36f, 0.15f, 0.30f, Rgb(0xa9b0a8), 0.55f, 27},
                            {0.47f, 0.20f, 0.25f, Rgb(0x83908a), 0.75f, 34, 0, 0.333f, 0.25f},
                            {0.58f, 0.17f, 0.28f, Rgb(0x5b6b66), 0.85f, 41, 0, 0, 0.45f},
                            {0.74f, 0.19f, 0.24f, Rgb(0x42524f), 0.90f, 48, 0.4f, 0, 0.6f},
                            {0.92f, 0.20f, 0.26f, Rgb(0x2c3836), 0.95f, 55, 0.7f, 0, 0.7f}};

// A picture that is only a strip on a page has fewer ridges, since more would look like stripes.
constexpr Ridge lowRidges[] = {{0.52f, 0.26f, 0.20f, Rgb(0xb4b9ae), 0.55f, 27},
                               {0.64f, 0.42f, 0.17f, Rgb(0x8b9791), 0.75f, 34, 0, 0.333f, 0.3f},
                               {0.80f, 0.46f, 0.21f, Rgb(0x5b6b66), 0.88f, 44, 0.55f, 0, 0.55f},
                               {1.12f, 0.72f, 0.24f, Rgb(0x33423f), 0.95f, 261, 0.98f, 0, 0.7f}};

// Tells whether a picture of this size is such a strip.
bool IsLow(Vec2 size) {
  return size.y < size.x;
}

// Paints a stroke that is thickest in its middle.
void PaintDash(Brush& brush, Vec2 center, float length, float thickness, Color color) {
  const Vec2 half{length / 2, thickness / 2 + 1};
  const auto dash = [=](float x, float y) {
    const float out = (x - center.x) / half.x;
    return std::abs(y - center.y) - thickness / 2 * (1 - out * out);
  };
  brush.FillWithin({center - half, half * 2}, dash, color);
}

constexpr Ridge shores[] = {{0.425f, 0.17f, 0.27f, Rgb(0xb0b5aa), 0.50f, 61, 0.75f},
                            {0.465f, 0.19f, 0.24f, Rgb(0x8a968e), 0.72f, 34, 0.80f},
                            {0.492f, 0.09f, 0.31f, Rgb(0x64736d), 0.80f, 72, 0.60f}};

// Paints a paper lantern that glows in the sky. `half` is half of its width.
void PaintSkyLantern(Brush& brush, Vec2 at, float half) {
  const Rect region{at - Vec2{6, 6} * half, Vec2{12, 12} * half};
  const auto lantern = [=](float x, float y) {
    const float down = (y - at.y) / half;
    const float dome = std::clamp((-down - 0.35f) / 0.8f, 0.0f, 1.0f);  // its round top
    const float width = half * (0.82f - 0.16f * down) * std::sqrt(1 - dome * dome);
    return std::max(std::abs(x - at.x) - width, std::abs(down) * half - half * 1.15f);
  };
  const auto paper = [=](float, float y) {  // lit by the flame at its foot
    return Mix(Rgb(0xd2502c), Rgb(0xffdf8e), 0.5f + 0.45f * (y - at.y) / half);
  };
  brush.FillWithin(region, Disc(at, half * 1.3f), Thin(Rgb(0xf0a04a), 0.30f), half * 4);  // glow
  brush.FillWithin(region, lantern, paper, 1.2f);
}

constexpr Color slate = Rgb(0x57615b), lightStone = Rgb(0x8b958c), doorway = Rgb(0x232a28);

// Paints a beacon fire. The wind drives its smoke to the right.
void PaintBeaconFire(Brush& brush, Vec2 fire, float unit, float phase) {
  const Rect air{fire - Vec2{60, 180} * unit, Vec2{160, 200} * unit};
  const float rise = 170 * unit;
  const auto smoke = [=](float x, float y) {
    const float up = (fire.y - y) / rise;
    if (up < 0 || up > 1) return 20.0f;  // far outside
    const float drift = 46 * unit * up * up + 8 * unit * std::sin(up * 9 + phase);
    return std::abs(x - fire.x - drift) - (4 + 17 * up) * unit * (1 - up * up);
  };
  const auto soot = [=](float, float y) {
    return Thin(Rgb(0x4a4f4c), 0.62f * (1 - (fire.y - y) / rise));
  };
  const auto flame = [=](float x, float y) {
    const float up = (fire.y + 4 * unit - y) / (38 * unit);
    if (up < 0 || up > 1) return 9.0f;  // far outside
    const float sway = 5 * unit * std::sin(up * 5);
    return std::abs(x - fire.x - sway) - 13 * unit * std::sqrt(up + 0.06f) * (1 - up);
  };
  const auto heat = [=](float, float y) {
    return Mix(Rgb(0xd23a24), Rgb(0xffd36b), (y - fire.y + 30 * unit) / (34 * unit));
  };
  brush.FillWithin(air, smoke, soot, 9 * unit);
  brush.Fill(Disc(fire, 20 * unit), Thin(Rgb(0xf0803a), 0.55f), 42 * unit);  // the fire's glow
  brush.FillWithin(air, flame, heat, 2 * unit);
}

// Paints a tower with a door and battlements. Returns where the fire on its roof burns.
Vec2 PaintTower(Brush& brush, Vec2 foot, float unit) {
  const float x = foot.x, half = 19 * unit;  // half of its width
  const float aboveWall = 44 * unit;         // 14 more units hide the wall, and 4 reach below it
  const Rect tower{foot - Vec2{half, aboveWall + 14 * unit}, {2 * half, aboveWall + 18 * unit}};
  const float top = tower.min.y;
  brush.Fill(Rough(Box(tower, unit), 0.5f),
             Interpolated([=](float at, float) {  // lit from the left
               return Mix(lightStone, slate, (at - x) / half * 0.6f + 0.5f);
             }));
  for (int i = -1; i <= 1; ++i)  // the battlements
    brush.Fill(Box({{x + 14 * unit * i - 5 * unit, top - 7 * unit}, {10 * unit, 9 * unit}}), slate);
  brush.Fill(Box({{x - 4 * unit, top + 16 * unit}, {8 * unit, 13 * unit}}, 4 * unit), doorway);
  return {x, top - 6 * unit};
}

// Paints a cultivator who stands on a flying sword.
void PaintSwordRider(Brush& brush, Vec2 middle, float unit) {
  const Vec2 half = Vec2{60, 45} * unit;
  PaintDrawing(brush, "places/sword-rider", {middle - half, half * 2});
}

}  // namespace

// Paints mountains in the mist, and a cultivator who flies past the red sun.
void PaintMountains(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y * 1.4f) / 640;  // smaller details for a small picture
  PaintSky(brush, Vec2{0.70f, 0.275f} * size, 54 * unit);
  for (const Vec2 bird : {Vec2{0.36f, 0.245f}, {0.415f, 0.23f}, {0.46f, 0.252f}, {0.395f, 0.27f}})
    PaintBird(brush, bird * size, 11 * unit);
  std::span<const Ridge> shown = ridges;
  if (IsLow(size)) shown = lowRidges;
  for (const Ridge& ridge : shown) PaintRidge(brush, ridge, unit);
  PaintSwordRider(brush, Vec2{0.70f, 0.27f} * size, unit);
}

// Paints the usual background of a page. A strip on a page has a large pine in front, and a whole
// background has small ones on its nearest slopes.
void PaintHills(Brush& brush) {
  PaintMountains(brush);
  const Vec2 size = brush.Size();
  if (IsLow(size))
    return PaintCrookedPine(brush, Vec2{0.045f, 0.82f} * size, 0.5f * size.y,
                            /*reachesRight=*/true);
  constexpr float places[] = {0.055f, 0.10f, 0.135f, 0.20f, 0.83f, 0.875f, 0.945f};
  for (const float place : places) {
    const float x = place * size.x, chance = Noise(60 * place, 0, /*seed=*/65);
    PaintPine(brush, {x, Crest(ridges[4], size, x) + 7}, 54 + 20 * chance, 0.12f * chance,
              Rgb(0x27322f));
  }
}

// Paints lanterns that rise over the hills. Distant ones are smaller.
void PaintFestival(Brush& brush) {
  PaintHills(brush);
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(),
             Interpolated([size](float, float y) {  // the evening: blue above, red below
               const float down = y / size.y;
               return Thin(Mix(Rgb(0x3f4768), Rgb(0xd9683c), down * 3.2f),
                           std::clamp(0.62f - 0.95f * down, 0.0f, 1.0f));
             }));
  const float unit = std::min(size.x, size.y * 1.4f) / 640, radius = 54 * unit;
  const Vec2 sun = Vec2{0.70f, 0.275f} * size;
  const auto red = [=](float, float y) {  // only the sun's upper part stands out from the haze
    return Thin(Rgb(0xd83a24), std::clamp(0.45f - 0.45f * (y - sun.y) / radius, 0.0f, 0.8f));
  };
  brush.Fill(Disc(sun, radius), red, /*softness=*/1.5f);
  PaintSwordRider(brush, Vec2{0.70f, 0.27f} * size, unit);
  constexpr int lanterns = 9;  // they rise in one curve, from the lower right to the middle
  for (int i = 0; i < lanterns; ++i) {
    const float far = i / float(lanterns - 1);
    const Vec2 at{0.79f - 0.42f * std::pow(far, 0.8f), 0.42f - 0.155f * std::pow(far, 1.6f)};
    const Vec2 drift{0.012f * Noise(i * 1.7f, 0, 61), 0.008f * Noise(i * 2.3f, 4, 62)};
    constexpr float halfWidths[] = {12, 8.5f, 5.5f};
    PaintSkyLantern(brush, (at + drift) * size, halfWidths[i / 3]);
  }
}

// Paints hills with a long wall on top, and beacon fires on its towers.
void PaintBeacons(Brush& brush) {
  PaintHills(brush);
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y * 1.4f) / 640, thick = 17 * unit;
  const Ridge& ridge = IsLow(size) ? lowRidges[2] : ridges[2];
  const auto top = [=](float x) { return Crest(ridge, size, x) - 6 * unit; };
  const auto wall = [=](float x, float y) {  // follows the hills, with gaps like those of a castle
    const float tooth = std::fmod(x, 12 * unit) < 7 * unit ? 5 * unit : 0;
    return std::max(top(x) - tooth - y, y - top(x) - thick);
  };
  const auto stone = [=](float x, float y) { return Mix(lightStone, slate, (y - top(x)) / thick); };
  brush.FillWithin({{0, size.y * 0.45f}, {size.x, size.y * 0.35f}}, wall, Interpolated(stone, 2));
  for (const float part : {0.14f, 0.47f, 0.83f}) {
    const float x = part * size.x;
    const Vec2 fire = PaintTower(brush, {x, top(x) + thick}, unit);
    PaintBeaconFire(brush, fire, unit, /*phase=*/part * 7);
  }
}

void PaintFarHills(Brush& brush, float foot) {
  PaintRidgeInUnits(brush, {foot - 190, 150, 0.30f, Rgb(0xa9b0a8), 0.26f, 27});
  PaintRidgeInUnits(brush, {foot - 128, 130, 0.25f, Rgb(0x83908a), 0.27f, 34});
  PaintRidgeInUnits(brush, {foot - 58, 100, 0.34f, Rgb(0x5b6b66), 0.25f, 41});
}

void PaintView(Brush& brush) {
  PaintHills(brush);
  brush.FadeEdges(26);
}

// Paints the lake of the login screen at dawn, with the sun in the middle above the water.
void PaintLake(Brush& brush) {
  const Vec2 size = brush.Size();
  const float horizon = size.y * lakeHorizon, middle = size.x / 2, sunRadius = 86;
  PaintSky(brush, {middle, horizon - 118}, sunRadius);
  for (const Ridge& ridge : shores) PaintRidge(brush, ridge, 1);
  const auto water = [=](float x, float y) {
    const float part = std::max(0.0f, (y - horizon) / (size.y - horizon));
    const Color color = Mix(Rgb(0xeadfc4), Rgb(0x8fa39b), std::sqrt(part) * 0.95f);
    return Mix(color, lightPaper, 0.25f + 0.3f * Noise(x / 190, y / 12, 5));
  };
  const auto lake = Box({{-50, horizon}, {size.x + 100, size.y}});
  brush.FillWithin({{0, horizon - 14}, {size.x, size.y}}, lake, Interpolated(water, 2),
                   /*softness=*/16);
  constexpr int ripples = 130;
  for (int i = 0; i < ripples; ++i) {  // near ones are longer and further apart
    const float near = std::pow(i / float(ripples), 1.5f);
    const Vec2 at{(Noise(i * 1.9f, 0, 21) * 0.75f + 0.5f) * size.x,
                  horizon + 8 + near * (size.y - horizon)};
    const Color color = i % 3 == 0 ? Thin(lightPaper, 0.5f) : Thin(Rgb(0x5b6b66), 0.30f);
    PaintDash(brush, at, 26 + 110 * near, 1.4f + 1.6f * near, color);
  }
}

// Paints the reflection of the sun on water, as red dashes.
void PaintSunGlitter(Brush& brush) {
  const Vec2 size = brush.Size();
  for (float y = 4; y < size.y - 3; y += 7.5f) {
    const float part = y / size.y;
    const float length = size.x * (0.78f - 0.25f * part) * (1 + 0.35f * Noise(y / 6, 0, 31));
    PaintDash(brush, {size.x / 2 + 9 * Noise(y / 5, 4, 32), y}, length, 4.2f,
              Thin(Rgb(0xc8503a), 0.62f - 0.3f * part));
  }
}

// Returns the y position of the rocks' upper edge for every unit of their width. They go down to
// the lake in terraces: each slopes gently for a quarter of its depth, and ends in a steep wall.
static std::vector<float> RockCrests(Vec2 size, bool isLeft, int seed) {
  constexpr float terraces = 3.75f;  // from the picture's side to the water
  std::vector<float> crests;
  for (float x = 0; x <= size.x + 1; ++x) {
    const float out = (isLeft ? x : size.x - x) / size.x;  // 1 at the water
    const float way = std::max(0.0f, out * terraces + 0.2f * Noise(x / 20, 1, seed));
    const float whole = std::floor(way), along = way - whole;  // terraces, and part of the next
    const float depth = whole + 0.25f * along + 0.75f * std::pow(along, 5.0f);  // in terraces
    const float y = size.y * (0.30f + 0.21f * depth);
    crests.push_back(y + 5 * Noise(x / 22, 2, seed) + 3 * Noise(x / 6, 3, seed));  // with bumps
  }
  return crests;
}

// Paints the rocks on one side of the lake. Pines stand on them, and a pagoda on the right side.
void PaintRocks(Brush& brush, bool isLeft) {
  const Vec2 size = brush.Size();
  const int seed = isLeft ? 81 : 93;
  const std::vector<float> crests = RockCrests(size, isLeft, seed);
  const auto crest = [&](float x) { return crests[static_cast<int>(x)]; };
  const auto at = [&](float way, float deep) {  // `way` is 1 at the water, `deep` is below the edge
    const float x = isLeft ? way * size.x : size.x * (1 - way);
    return Vec2{x, crest(x) + deep};
  };
  if (isLeft) {
    PaintCrookedPine(brush, at(0.26f, 8), 118, /*reachesRight=*/true);
    PaintPine(brush, at(0.64f, 6), 50, 0.25f, Rgb(0x3b4744));
  } else {
    PaintPagoda(brush, at(0.30f, 8), 108, Rgb(0x3b4744));
    PaintPine(brush, at(0.66f, 6), 56, -0.25f, Rgb(0x3b4744));
  }
  const Field clefts({{}, size}, /*step=*/{3, 5}, [&](float x, float y) {
    return Noise(x / 13, y / 60, seed + 4) + 0.6f * Noise(x / 5, y / 30, seed + 5);
  });
  const auto stone = [&](float x, float y) {  // gets lighter downwards, and ends in mist
    const float down = (y - crest(x)) / (size.y - crest(x) + 1);  // 0 at the edge, 1 at the bottom
    const float light = 0.55f * down + 0.18f * clefts(x, y) + 0.1f;
    const float seen = std::clamp(1.25f * (1 - down) - 0.04f, 0.0f, 1.0f);  // 0 in thick mist
    return Thin(Mix(Rgb(0x2d3735), Rgb(0x84928b), light), 0.96f * seen * (2 - seen));
  };
  brush.Fill(Below(crest), stone);
}

// Paints the near shore of the lake, with high grass at both ends.
void PaintShore(Brush& brush) {
  const Vec2 size = brush.Size();
  const Color dark = Rgb(0x222a29);
  constexpr int tufts = 18;
  for (int i = 0; i < tufts; ++i) {  // at the left and the right end, where they are highest
    const float inwards = 130.0f * (i / 2) / (tufts / 2), chance = Noise(i * 1.9f, 5, /*seed=*/41);
    const float x = i % 2 ? inwards : size.x - inwards;
    const float foot = size.y * (0.30f + 0.09f * inwards / 130);
    PaintTuft(brush, {x + 8 * chance, foot}, 62 - 0.26f * inwards + 12 * chance, dark, i);
  }
  const auto ground = [=](float x) {        // its upper edge, which is lowest in the middle
    const float side = 2 * x / size.x - 1;  // from -1 to 1
    const float top = size.y * (0.40f - 0.16f * side * side);
    return top + 6 * Noise(x / 60, 0, /*seed=*/44) + 2 * Noise(x / 9, 1, /*seed=*/45);
  };
  const auto earth = [=](float x, float y) {  // gets darker downwards
    return Mix(Rgb(0x35403e), dark, y / size.y * 1.3f + 0.2f * Noise(x / 40, y / 8, /*seed=*/46));
  };
  brush.Fill(Below(ground), Interpolated(earth), /*softness=*/5);
}

// Paints a bank of mist, which is thickest in the middle and has no visible edges.
void PaintMist(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto mist = [size](float x, float y) {  // the root makes it thin only near its ends
    const float across = std::sqrt(std::sin(pi * x / size.x)), down = std::sin(pi * y / size.y);
    const float thickness = 0.55f + 0.75f * Cloud(x / 150, y / 50, /*seed=*/51);
    return Thin(lightPaper, std::clamp(thickness * down * across, 0.0f, 1.0f) * 0.85f);
  };
  brush.Fill(Everywhere(), Interpolated(mist));
}

// Paints a ring of small waves on water: a light line, and a dark one inside it.
void PaintRipple(Brush& brush) {
  const Vec2 half = brush.Size() * 0.5f;
  const auto oval = [half](float inset) {  // `inset` is its distance from the picture's sides
    const Vec2 radius{half.x - inset, half.y - inset * 0.4f};  // flat, as one sees water
    return [=](float x, float y) {
      const float dx = (x - half.x) / radius.x, dy = (y - half.y) / radius.y;
      return std::abs(std::sqrt(dx * dx + dy * dy) - 1) * half.y - 0.8f;  // a line 1.6 units wide
    };
  };
  brush.Fill(oval(4), Thin(lightPaper, 0.95f), /*softness=*/1.5f);
  brush.Fill(oval(11), Thin(Rgb(0x5b6b66), 0.45f), /*softness=*/1.5f);
}

// Paints a flying bird. `wings` is how high they are, from -1 (down) to 1 (up).
void PaintBirdInFlight(Brush& brush, float wings) {
  const Vec2 size = brush.Size(), body = size * 0.5f;
  for (const float side : {-1.0f, 1.0f}) {
    const Vec2 joint = body + Vec2{side * size.x * 0.22f, -size.y * 0.26f * wings};
    const Vec2 tip = joint + Vec2{side * size.x * 0.24f, size.y * (0.10f - 0.06f * wings)};
    brush.Fill(Line(body, joint, 2.1f), Thin(ink, 0.8f));
    brush.Fill(Line(joint, tip, 1.4f), Thin(ink, 0.75f));
  }
}

// Paints a leaf. `turn` is how far it has turned, from 0 to 1, and changes its colour, too.
void PaintLeaf(Brush& brush, float turn) {
  const Vec2 center = brush.Size() * 0.5f;
  const float angle = turn * 2 * pi, length = center.x - 1.5f;  // from the middle to a tip
  // The leaf tumbles in the wind. In a full turn, it looks wide three times, and narrow in between.
  const float width = length * (0.25f + 0.3f * std::abs(std::cos(angle * 1.5f)));
  const Vec2 along{std::cos(angle), std::sin(angle)};
  const auto leaf = [=](float x, float y) {  // the distance from its outline, negative inside
    const Vec2 here = Vec2{x, y} - center;
    const float part = (here.x * along.x + here.y * along.y) / length;  // -1 and 1 at the tips
    const float fromMidrib = std::abs(here.y * along.x - here.x * along.y);
    return fromMidrib - width * (1 - part * part);
  };
  brush.Fill(leaf, Mix(sealRed, Rgb(0xd9772e), turn));
}
