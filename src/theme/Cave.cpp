#include "theme/Cave.h"

#include "theme/Brush.h"
#include "theme/Grounds.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

using namespace Palette;

namespace {

constexpr Color darkRock = Rgb(0x172021);

// Paints what one sees through the mouth of a cave: the moon, and hills whose feet are in mist.
void PaintMoonlitHills(Brush& brush) {
  const Vec2 size = brush.Size(), moon{size.x * 0.56f, size.y * 0.235f};
  const Rect view{{0, size.y * 0.1f}, {size.x, size.y * 0.34f}};
  brush.FillWithin(view, Everywhere(), Interpolated([size](float, float y) {
                     return Mix(Rgb(0x3f5a66), Rgb(0xe3dcc0), (y / size.y - 0.15f) * 5);
                   }));
  const Rect aroundMoon{moon - Vec2{90, 90}, {180, 180}};
  brush.FillWithin(aroundMoon, Disc(moon, 44), Thin(Rgb(0xf7edcf), 0.28f), 70);  // its glow
  brush.FillWithin(aroundMoon, Disc(moon, 32), Rgb(0xfaf1d6), 2);
  for (int i = 0; i < 3; ++i) {  // from back to front
    const float part = i / 2.0f;
    const Ridge hills{.base = 0.335f + 0.035f * i,
                      .height = 0.10f - 0.012f * i,
                      .width = 0.26f,
                      .color = Mix(Rgb(0x7f949a), Rgb(0x2c4147), part),
                      .opacity = 0.9f,
                      .seed = 84 + 3 * i,
                      .gap = 0.35f,
                      .rocks = 0.5f * part};
    PaintRidge(brush, hills, 0.7f);
  }
}

// Paints the walls of a cave around its mouth: three layers of rock, of which the nearest is the
// darkest and leaves the largest opening.
void PaintCaveWalls(Brush& brush) {
  const Vec2 size = brush.Size(), middle{size.x * 0.5f, size.y * 0.29f};
  const Rect walls{{}, {size.x, size.y * 0.45f}};
  constexpr Color rocks[] = {Rgb(0x7b908d), Rgb(0x4b5e5f), Rgb(0x2a3738)};
  for (int layer = 0; layer < 3; ++layer) {
    const Vec2 half = Vec2{0.33f + 0.075f * layer, 0.125f + 0.035f * layer} * size;
    const Field toMouth(walls, /*step=*/{4, 4}, [=](float x, float y) {  // negative inside
      const float dx = (x - middle.x) / half.x;
      const float dy = std::min(0.0f, y - middle.y) / half.y;  // an arch that stands in the water
      const float bays = 0.14f * Noise(x / 90, y / 80, 82 + layer);
      const float edges = 0.055f * Noise(x / 21, y / 17, 86 + layer);
      return (std::hypot(dx, dy) - 1 - bays - edges) * half.y;
    });
    const auto mouth = [&](float x, float y) {  // large pixels lie partly beside the walls
      return toMouth(std::min(x, walls.size.x), std::min(y, walls.size.y));
    };
    const auto stone = [&](float x, float y) {
      const float away = std::clamp(mouth(x, y) / 70, 0.0f, 1.0f);  // from the moonlight
      const float clefts = Noise(x / 9 + Noise(x / 50, y / 40, 85), y / 46, 90 + layer);
      const float dark = 0.7f * away + 0.8f * std::max(0.0f, clefts - 0.1f);
      return Mix(rocks[layer], darkRock, std::min(dark, 1.0f));
    };
    const auto rock = TrueDistance([&](float x, float y) { return -0.6f * mouth(x, y); });
    brush.FillWithin(walls, rock, Interpolated(stone, /*spacing=*/8, /*columns=*/2));
    const auto edge =
        TrueDistance([&](float x, float y) { return std::abs(0.6f * mouth(x, y)) - 0.8f; });
    brush.FillWithin(walls, edge, Thin(darkRock, 0.8f));
  }
}

// Paints stalactites on the roof of a cave. They are longest near its walls.
void PaintStalactites(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr int count = 15;
  for (int i = 0; i < count; ++i) {
    const float middle = size.x * (i + 0.6f * Noise(i * 3.1f, 0, /*seed=*/84)) / (count - 1);
    const float side = std::abs(2 * middle / size.x - 1);  // 0 in the cave's middle, 1 at the walls
    const float part = 0.155f + 0.10f * side * side + 0.035f * Noise(i * 1.7f, 2, /*seed=*/85);
    const float length = size.y * part, widest = 20 + 9 * Noise(i * 2.3f, 4, /*seed=*/86);
    const auto spike = [=](float x, float y) {
      const float left = std::max(0.0f, 1 - y / length);  // 0 at the tip
      const float bumps = 2.5f * Noise(x / 30, y / 13, i);
      return std::max(std::abs(x - middle) - widest * left * std::sqrt(left) - bumps * left,
                      y - length);
    };
    const auto stone = [=](float x, float y) {  // wet streaks, lighter at the lower right
      const float streaks = 0.25f * Noise((x - middle) / 4, y / 60, i + 1);
      return Mix(Rgb(0x161b1b), Rgb(0x56645f), 0.8f * y / length + (x - middle) / 60 + streaks);
    };
    const Rect region{{middle - 34, 0}, {68, length + 2}};
    brush.FillWithin(region, spike, Interpolated(stone, 8, 2), /*softness=*/1.5f);
  }
}

// Paints a rock at a side of the pool. `near` is 0 at the cave's mouth, and 1 beside the player.
void PaintPoolRock(Brush& brush, bool isLeft, float near, int seed) {
  const Vec2 size = brush.Size();
  const float foot = size.y * (0.445f + 0.60f * near * (0.5f + 0.5f * near));
  const float reach = size.x * (0.13f + 0.07f * near + 0.04f * Noise(seed * 1.7f, 0, 89));
  const float height = 50 + 90 * near, left = isLeft ? 0 : size.x - reach;
  std::vector<float> crests;  // the y position of its upper edge for each unit of its width
  for (float x = 0; x <= reach + 2; ++x) {
    const float out = (isLeft ? x : reach - x) / reach;  // 0 at the wall, 1 in the water
    const float slope = 1 - out * out, peaks = Noise(x / (15 + 16 * near), 1, seed);
    crests.push_back(foot - height * (slope + 0.35f * peaks * std::max(0.0f, slope)));
  }
  const auto below = [&](float x, float y) {
    const float along = std::clamp(x - left, 0.0f, reach);  // large pixels lie partly beside it
    const int column = static_cast<int>(along);
    const float part = along - column;
    return y - crests[column] * (1 - part) - crests[column + 1] * part;
  };
  const auto stone = [&](float x, float y) {  // only its upper edge lies in the moonlight
    const float clefts = std::max(0.0f, Noise((x + y / 5) / 6, y / 50, seed + 90));
    const float light = 0.62f * std::exp(-5 * below(x, y) / height) + 0.20f;
    return Mix(Rgb(0x161e20), Rgb(0x9db0aa), light * (1 - 0.8f * clefts));
  };
  const auto rock = [&](float x, float y) { return std::max(-0.6f * below(x, y), y - foot); };
  const Rect region{{left, foot - 1.4f * height}, {reach, 1.4f * height + 2}};
  brush.FillWithin(region, rock, Interpolated(stone, /*spacing=*/4, /*columns=*/2),
                   /*softness=*/1.2f);
}

}  // namespace

void PaintCavern(Brush& brush) {
  PaintMoonlitHills(brush);
  PaintCaveWalls(brush);
  PaintMoonlitWater(brush, 0.425f * brush.Size().y, /*moon=*/0.54f, Rgb(0x1f2b2e), Rgb(0xa9b9b0));
  constexpr int rows = 9;
  for (int row = 0; row < rows; ++row)
    for (const bool isLeft : {true, false})
      PaintPoolRock(brush, isLeft, /*near=*/row / (rows - 1.0f), /*seed=*/2 * row + isLeft);
  PaintStalactites(brush);
}

// Paints a slab of rock that lies in the pool of a cave, for somebody to stand on.
void PaintLedge(Brush& brush) {
  const Vec2 size = brush.Size();
  const float rim = size.y * 0.42f;
  const auto top = [=](float x) {  // the far edge
    const float side = 2 * x / size.x - 1;
    return size.y * (0.06f + 0.30f * side * side * side * side) + 2 * Noise(x / 25, 0, 91);
  };
  const auto front = [=](float x) {  // the near edge, below which the rock is steep
    const float side = 2 * x / size.x - 1;
    return rim * (1 - 0.35f * side * side) + 4 * Noise(x / 40, 1, 92) + 2 * Noise(x / 9, 2, 92);
  };
  const auto slab = [=](float x, float y) {
    const float beyondEnd = std::abs(x - size.x / 2) - size.x * 0.49f + 8 * Noise(0, y / 16, 93);
    return std::max({top(x) - y, y - size.y * 0.9f - 5 * Noise(x / 30, 3, 93), beyondEnd});
  };
  const auto stone = [=](float x, float y) {
    const float down = (y - front(x)) / (size.y - rim), stains = 0.2f * Cloud(x / 50, y / 9, 94);
    if (down < 0) return Mix(Rgb(0x87988f), Rgb(0x5d6e6b), std::clamp(0.4f + stains, 0.0f, 1.0f));
    const float clefts = std::max(0.0f, Noise(x / 8, y / 50, 95));
    return Mix(Rgb(0x4d5d5c), Rgb(0x151c1e), std::min(1.0f, 1.3f * down + 0.6f * clefts));
  };
  brush.Fill(slab, stone, /*softness=*/1.2f);
  const auto edge = [=](float x, float y) {
    return std::max(std::abs(y - front(x)) - 0.7f, slab(x, y));
  };
  brush.Fill(edge, Rgb(0xb7c4ba));
}
