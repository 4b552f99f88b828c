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
  const auto oval = Oval(middle, half);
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
