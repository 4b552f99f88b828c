#include "theme/Clouds.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a cloud that fills the region, `light` above and `dark` below. `strength` is its alpha.
void PaintCloud(Brush& brush, Rect region, Color light, Color dark, float strength, int seed) {
  const Vec2 middle = region.Center(), half = region.size * 0.5f;
  brush.FillWithin(region, Everywhere(), [=](float x, float y) {
    const float dx = (x - middle.x) / half.x, dy = (y - middle.y) / half.y;
    const float flatness = dy > 0 ? 1.6f : 1.0f;  // a cloud is flatter below
    const float billows = 0.55f * Cloud(x / half.y * 1.1f, y / half.y * 1.5f, seed);
    const float thickness = 0.75f - dx * dx - dy * dy * flatness + billows;
    const float cover = std::clamp(thickness * 1.7f, 0.0f, 1.0f);
    const float down = (y - region.min.y) / region.size.y;
    return Thin(Mix(light, dark, down + 0.3f * Cloud(x / 30, y / 20, seed + 1)),
                strength * cover * cover * (3 - 2 * cover));  // without a hard edge
  });
}

// Paints one round billow of a paper cloud. Its lower half dissolves.
static void PaintBillow(Brush& brush, Vec2 middle, Vec2 half) {
  const auto seen = [=](float y) { return std::clamp(0.9f - (y - middle.y) / half.y, 0.0f, 1.0f); };
  const auto paper = [=](float, float y) {
    const float down = (y - middle.y) / half.y * 0.5f + 0.5f;
    return Thin(Mix(lightPaper, Rgb(0xd5d3c3), down), 0.96f * seen(y));
  };
  const auto edge = [=](float, float y) { return Thin(Rgb(0x5b6b66), 0.75f * seen(y) * seen(y)); };
  const Rect region{middle - half - Vec2{2, 2}, half * 2 + Vec2{4, 4}};
  const auto oval = EvenOval(middle, half);
  brush.FillWithin(region, oval, paper);
  brush.FillWithin(region, Outline(oval, 1.3f), edge);
}

void PaintPaperCloud(Brush& brush, Vec2 middle, Vec2 half, int seed) {
  constexpr int billows = 7;
  for (int i = 0; i < billows; ++i) {
    // From both ends to the middle, where they are highest and cover the others.
    const float out = (i % 2 ? 1 : -1) * (1 - i / (billows - 1.0f));
    const float size = (1 - 0.55f * std::abs(out)) * (1 + 0.2f * Noise(i * 2.7f, 0, seed));
    const Vec2 billow{half.x * 0.42f * size, half.y * size};
    PaintBillow(brush, middle + Vec2{out * half.x * 0.72f, half.y - billow.y}, billow);
  }
}

void PaintSeaOfClouds(Brush& brush, float top) {
  const Vec2 size = brush.Size();
  const float depth = size.y - top;
  const auto mist = [=](float x, float y) {
    const float down = (y - top) / depth, wisps = 0.5f * Noise(x / 190, y / 26, /*seed=*/97);
    const Color color = Mix(lightPaper, Rgb(0xcdd0c0), 0.35f + wisps);
    return Thin(color, 0.94f * std::clamp(5 * down + wisps, 0.0f, 1.0f));
  };
  brush.FillWithin({{0, top}, {size.x, depth}}, Everywhere(), Soft(mist));
  constexpr int rows = 6;
  for (int row = 0; row < rows; ++row) {
    const float near = static_cast<float>(row) / rows;
    for (int i = 0; i < 3; ++i) {
      const float place =
          0.45f * i - 0.05f + 0.22f * (row % 2) + 0.1f * Noise(row * 2.3f, i * 1.9f, 95);
      const Vec2 half{size.x * (0.15f + 0.13f * near), size.x * (0.022f + 0.030f * near)};
      PaintPaperCloud(brush,
                      {size.x * place, top + depth * (0.06f + 0.95f * near * (0.6f + 0.4f * near))},
                      half, 4 * row + i);
    }
  }
}
