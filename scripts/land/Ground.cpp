#include "land/Ground.h"

#include "land/Yunze.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

constexpr Color mist = Rgb(0xeef0e0), shadow = Rgb(0x4f7480);

// Returns 0 up to the number `from`, 1 beyond `to`, and what is between them in between. `from` may
// also be the greater one.
float Rise(float from, float to, float number) {
  return Eased((number - from) / (to - from));
}

// Returns how much of an area's colour a point has, from 0 to 1. The edge is soft and uneven.
float PartIn(const Yunze::Area& area, Vec2 point) {
  const Vec2 away = point - area.middle;
  const float distance = Length({away.x / area.half.x, away.y / area.half.y});  // 1 on its edge
  return Rise(1.05f, 0.35f, distance + 0.25f * Cloud(point.x / 60, point.y / 60, /*seed=*/221));
}

Color MeadowAt(Vec2 point) {
  const float stain = Cloud(point.x / 120, point.y / 90, /*seed=*/201);
  Color color = Mix(Rgb(0xc6c77f), Rgb(0xa3ba78), 0.5f + stain);
  for (const auto& [area, soil] : Yunze::soils)
    color = Mix(color, soil, 0.6f * PartIn(area, point));
  const float dab = Cloud(point.x / 18, point.y / 8, /*seed=*/812);  // of the brush
  return dab > 0 ? Mix(color, Rgb(0x8fa070), 0.2f * dab) : Mix(color, lightPaper, -0.2f * dab);
}

// Returns the colour of a slope. The light comes from the upper left.
Color RockAt(const Terrain& terrain, Vec2 point) {
  const Vec2 slope =
      terrain.SlopeAt(point, /*reach=*/5) * 0.7f + terrain.SlopeAt(point, 1.2f) * 0.3f;
  const float steepness = Length({Length(slope), 1});
  const float light = (0.74f * slope.x - 0.22f * slope.y + 0.62f) / steepness;  // from -1 to 1
  // Strokes of a brush, which run down the slope.
  const float stroke = Noise(point.x / 3, (point.y - terrain.HeightAt(point)) / 26, /*seed=*/411);
  const float tone = light + 0.09f * stroke;
  const float high = Rise(16, 85, terrain.HeightAt(point));
  Color color = Mix(Rgb(0x68958a), Rgb(0x5f8f9c), high);
  color = Mix(color, Mix(Rgb(0x86ae8a), Rgb(0x83b0a8), high), Rise(0.1f, 0.24f, tone));
  color = Mix(color, Mix(Rgb(0x9fbd8c), Rgb(0xa0c3b0), high), Rise(0.42f, 0.54f, tone));
  return Mix(color, Mix(Rgb(0xbccb94), Rgb(0xc8d6b6), high), Rise(0.70f, 0.82f, tone));
}

// Returns how thick the mist is at a point, from 0 to 1. It lies at the foot of the mountains.
float MistAt(const Terrain& terrain, Vec2 point) {
  const float wisp = Cloud(point.x / 85, point.y / 17, /*seed=*/421);
  const float depth = terrain.HeightAround(point) * (1 + wisp) - terrain.HeightAt(point);
  const float besidePlaces = Rise(-16, 12, terrain.FromPlace(point));
  return Rise(0, 34, depth) * besidePlaces * Rise(4, 26, terrain.FromWater(point));
}

// Returns the colour of water, which is this far from the shore. Foam runs along the shore.
Color WaterAt(Vec2 point, float fromShore) {
  Color color = Mix(Rgb(0xa9d2ca), Rgb(0x6fa9b4), Rise(0, 24, fromShore));
  color = Mix(color, Rgb(0x5f97aa), Rise(30, 130, fromShore));  // the open sea
  const float wave = Noise(point.x / 28, point.y / 2.4f, /*seed=*/451);
  color = Mix(color, Rgb(0xdcefe8), 0.5f * Rise(0.5f, 0.9f, wave) * Rise(3, 8, fromShore));
  const float fromFoam = std::abs(fromShore - 4 + Noise(point.x / 13, point.y / 13, /*seed=*/461));
  return Mix(color, lightPaper, 0.6f * Rise(0.9f, 0.3f, fromFoam));
}

// Paints the road and the water over the colour of the ground.
Color WithRoadAndWater(const Terrain& terrain, Vec2 point, Color ground) {
  const float road = terrain.FromRoad(point), water = terrain.FromWater(point);
  Color color = Mix(ground, Rgb(0x94815f), 0.35f * Rise(2, 0, road));
  color = Mix(color, Rgb(0xeddcb2), 0.9f * Rise(0.4f, -0.6f, road));
  color = Mix(color, Rgb(0xe8dab0), 0.75f * Rise(7.5f, 1.5f, water));  // sand
  color = Mix(color, WaterAt(point, -water), Rise(0.5f, -0.5f, water));
  return Mix(color, shadow, 0.55f * Rise(1.3f, 0.4f, std::abs(water)));  // the line of the shore
}

Color ColorAt(const Terrain& terrain, Vec2 point) {
  const float rise = Rise(5, 22, terrain.HeightAt(point));
  const Color meadow = MeadowAt(point);
  const Color ground = rise > 0 ? Mix(meadow, RockAt(terrain, point), rise) : meadow;
  return Mix(WithRoadAndWater(terrain, point, ground), mist, 0.75f * MistAt(terrain, point));
}

// Darkens the upper edge of a mountain in a column of pixels, down from this row.
void DrawCrest(Bitmap& picture, int column, int row, int lineWidth) {
  const int end = std::min(row + lineWidth, picture.height);
  for (; row < end; ++row) picture.At(column, row) = Mix(picture.At(column, row), shadow, 0.6f);
}

// Paints a column of pixels from the bottom up: first the ground in front, then what is behind it.
// Of that, only what rises above the ground in front is seen.
void PaintColumn(const Terrain& terrain, float pixelsPerUnit, Bitmap& picture, int column) {
  const float step = 0.5f / pixelsPerUnit;
  const int lineWidth = static_cast<int>(1.2f * pixelsPerUnit);
  Vec2 point{(column + 0.5f) / pixelsPerUnit, Yunze::size.y + Terrain::below - 1};
  float lastSeen = point.y;
  int top = picture.height;  // the highest pixel that is painted already
  for (; point.y > 0 && top > 0; point.y -= step) {
    const float seenAt = (point.y - terrain.HeightAt(point)) * pixelsPerUnit;
    const int row = std::max(0, static_cast<int>(seenAt));
    if (row >= top) continue;
    constexpr float deepestGap = 8;  // Where more ground than this is hidden, a mountain ends.
    if (lastSeen - point.y > deepestGap) DrawCrest(picture, column, top, lineWidth);
    const Color color = ColorAt(terrain, point);
    while (top > row) picture.At(column, --top) = color;
    lastSeen = point.y;
  }
}

// Returns a picture of half the size. Each of its pixels is the average of four.
Bitmap Halved(const Bitmap& picture) {
  Bitmap half(picture.width / 2, picture.height / 2);
  for (int y = 0; y < half.height; ++y)
    for (int x = 0; x < half.width; ++x) {
      const Color* upper = &picture.pixels[2 * y * picture.width + 2 * x];
      const Color* lower = upper + picture.width;
      half.At(x, y) = Mix(Mix(upper[0], upper[1], 0.5f), Mix(lower[0], lower[1], 0.5f), 0.5f);
    }
  return half;
}

}  // namespace

Bitmap PaintGround(const Terrain& terrain, int pixelsPerUnit) {
  const int fine = 2 * pixelsPerUnit;  // Halving it afterwards makes all edges smooth.
  Bitmap picture(static_cast<int>(Yunze::size.x) * fine, static_cast<int>(Yunze::size.y) * fine);
  ForEachInParallel(picture.width, [&](int column) {
    PaintColumn(terrain, static_cast<float>(fine), picture, column);
  });
  return Halved(picture);
}
