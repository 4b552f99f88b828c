#include "land/Ground.h"

#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Returns how strong a thin line of ink is, which a brush draws along an edge: thicker and thinner,
// and with gaps.
float InkAlong(float distance, Vec2 point, float width, int seed) {
  const float pressure = 0.75f + 0.5f * Noise(point.x / 22, point.y / 22, seed);
  const float gap = Rise(-0.75f, -0.45f, Noise(point.x / 13, point.y / 13, seed + 1));
  const float half = width * pressure / 2;
  return gap * Rise(half + 0.45f, half - 0.45f, std::abs(distance));
}

// Returns the colour of the ground, with large stains and the dabs of a broad brush.
Color MeadowAt(Vec2 point) {
  const Color ground = ColorsAt(point).ground;
  const float stain = Cloud(point.x / 130, point.y / 90, /*seed=*/201);
  Color color = stain > 0 ? Mix(ground, Rgb(0xf0e2b4), 0.4f * stain)
                          : Mix(ground, Rgb(0x6f9a72), -0.5f * stain);
  // The dabs lie a little slanted, and have clear edges.
  const Vec2 place{point.x + 0.3f * point.y, point.y - 0.16f * point.x};
  const float dab = Cloud(place.x / 64, place.y / 22, /*seed=*/812);
  // Where the noise is high, they are dark, in two steps. Where it is low, they are pale.
  color = Mix(color, Darker(color, 0.2f), 0.22f * Rise(0.16f, 0.2f, dab));
  color = Mix(color, Darker(color, 0.2f), 0.2f * Rise(0.4f, 0.44f, dab));
  return Mix(color, lightPaper, 0.2f * Rise(-0.25f, -0.3f, dab));
}

// Long waves are soft strokes of a brush. Each cell of a grid has one of them, somewhere within it.
constexpr Vec2 cellOfWave{54, 11};

// Returns how strong the wave of this cell is at a point. It gets thinner towards its ends.
float WaveOfCell(Vec2 cell, Vec2 point) {
  const int seed = static_cast<int>(97 * cell.y + cell.x);
  const Vec2 shift{0.5f * Random(seed, 452), 0.4f * Random(seed, 453)};
  const Vec2 away = point - (cell + Vec2{0.5f, 0.5f} + shift) * cellOfWave;
  const float halfLength = 24 + 14 * Random(seed, 454);
  const float along = away.x / halfLength;  // -1 and 1 at its ends
  const float halfWidth = 3.4f * (1 - along * along);
  if (halfWidth <= 0) return 0;
  const float bend = 2.2f * Random(seed, 455) * along * along;
  const float strength = 0.5f + 0.5f * Random(seed, 456);
  return strength * Rise(halfWidth, 0, std::abs(away.y - bend));
}

// Returns how strong the waves are at a point. Those of the cells around it may reach it, too.
float WavesAt(Vec2 point) {
  const float column = std::floor(point.x / cellOfWave.x);
  const float row = std::floor(point.y / cellOfWave.y);
  float strongest = 0;
  for (const float y : {row - 1, row, row + 1})
    for (const float x : {column - 1, column, column + 1})
      strongest = std::max(strongest, WaveOfCell({x, y}, point));
  return strongest;
}

// Returns the colour of water in which the evening sky is seen, where there is evening light:
// golden at the far shore, then rose, and lilac at the near one. Between long waves, the water
// stays blue.
Color InEveningLight(Color water, Vec2 point) {
  const auto& [middle, half] = Yunze::eveningLight;
  const float down = point.y - middle.y + 4 * Noise(point.x / 40, point.y / 6, /*seed=*/481);
  Color sky = Mix(Rgb(0xfbdf9f), Rgb(0xf5b08c), Rise(-26, -4, down));
  sky = Mix(sky, Rgb(0xb9a3c4), Rise(0, 28, down));
  const float wave = Cloud(point.x / 46, point.y / 5, /*seed=*/482);
  sky = Mix(sky, Rgb(0x86b4c6), 0.75f * Rise(0.1f, 0.16f, wave));
  sky = Mix(sky, Rgb(0xfff3cf), 0.8f * Rise(-0.24f, -0.3f, wave));
  return Mix(water, sky, 0.9f * Rise(1, 0.35f, PartOfOval(point, middle, half)));
}

// Returns by how much the distance to the nearest shore changes from one unit to the next. This is
// 1 beside a straight shore, and less between two shores and at the ends of islands.
float ChangeOfDistance(const Terrain& terrain, Vec2 point) {
  constexpr float step = 6;
  const Vec2 right{step, 0}, below{0, step};
  const float across = terrain.FromWater(point + right) - terrain.FromWater(point - right);
  const float down = terrain.FromWater(point + below) - terrain.FromWater(point - below);
  return std::hypot(across, down) / (2 * step);
}

// Returns the colour of water, which is this far from the shore. Lines of ink run along the shore,
// and there are waves farther out. The lines end where those of two shores would meet at an angle.
Color WaterAt(Vec2 point, float fromShore, float changeOfDistance) {
  Color color = Mix(Rgb(0xb5d8cc), Rgb(0x7db3b8), Rise(0, 20, fromShore));
  color = Mix(color, Rgb(0x5d95a8), Rise(34, 150, fromShore));  // the open sea
  color = Mix(color, Rgb(0x4f889c), 0.4f * WavesAt(point) * Rise(6, 18, fromShore));
  color = InEveningLight(color, point);
  const float hasOneShore = Rise(0.5f, 0.8f, changeOfDistance);
  for (const float ripple : {5.0f, 11.0f, 19.0f, 30.0f}) {
    const float bend = 1.6f * Noise(point.x / 17, point.y / 17, /*seed=*/461);
    const int seed = 470 + static_cast<int>(ripple);
    const float broken = Rise(0.0f, 0.25f, Noise(point.x / 34, point.y / 34, seed)) * hasOneShore;
    const float stroke = broken * InkAlong(fromShore - ripple + bend, point, 1.1f, seed);
    color = Mix(color, Rgb(0xf3faf0), 0.85f * stroke);
  }
  return color;
}

// Paints the yards before places, and the water, over the colour of the ground.
Color WithYardsAndWater(const Terrain& terrain, Vec2 point, Color ground) {
  const float water = terrain.FromWater(point);
  const float worn = 6 * Noise(point.x / 9, point.y / 4, /*seed=*/71);
  Color color = Mix(ground, Rgb(0xe9d9aa), 0.6f * Rise(4, -14, terrain.FromYard(point) + worn));
  color = Mix(color, Rgb(0xe9dcb4), 0.5f * Rise(9, 2, water));  // sand
  constexpr float farthestInk = 3;
  if (water > farthestInk) return color;
  const float change = ChangeOfDistance(terrain, point);
  color = Mix(color, WaterAt(point, -water, change), Rise(0.5f, -0.5f, water));
  const float fromInk = water / std::clamp(change, 0.4f, 1.0f);  // the same width on all sides
  return Mix(color, Rgb(0x31525c), 0.9f * InkAlong(fromInk, point, 1.7f, /*seed=*/531));
}

// Returns the colour of a trodden path, from its middle to the grass beside it. `inside` is how far
// the point is from the path's edge. Feet and wheels have left two darker tracks, and ink runs
// along the edges.
Color PathAt(Vec2 point, float inside) {
  const float dust = Cloud(point.x / 12, point.y / 7, /*seed=*/91);
  Color color = Mix(Rgb(0xf8ebc8), Rgb(0xecd3a0), 0.5f + 0.8f * dust);
  const float track = InkAlong(inside - 2.9f, point, /*width=*/1.5f, /*seed=*/93);
  color = Mix(color, Rgb(0xc9a772), 0.32f * track);
  const float onPath = Rise(-0.6f, 0.6f, inside);
  const float trampled = 0.5f * Rise(-5, 0, inside);  // the grass beside it
  const float edge = InkAlong(inside, point, /*width=*/1.1f, /*seed=*/95);
  color = Mix(color, Rgb(0x86603c), 0.85f * edge);
  return WithOpacity(color, std::max({onPath, trampled, 0.85f * edge}));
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
  ForEachInParallel(picture.height, [&](int row) {
    for (int column = 0; column < picture.width; ++column) {
      const Vec2 point = Vec2{column + 0.5f, row + 0.5f} * (1.0f / fine);
      picture.At(column, row) = WithYardsAndWater(terrain, point, MeadowAt(point));
    }
  });
  return Halved(picture);
}

void PaintRoads(Brush& brush, const Terrain& terrain) {
  brush.FillRect(brush.Whole(), [&](float x, float y) {
    const float inside = -terrain.FromRoad({x, y});
    constexpr float farthest = -5;  // where the path still changes the grass
    return inside > farthest ? PathAt({x, y}, inside) : Color{0, 0, 0, 0};
  });
}
