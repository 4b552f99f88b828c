#include "theme/Clouds.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

void PaintPaperCloud(Brush& brush, Vec2 middle, Vec2 half, int seed) {
  const char* drawing = seed % 2 ? "places/cloud" : "places/long-cloud";
  PaintDrawing(brush, drawing, RectAround(middle, half));
}

// Paints the mist between the clouds, which is thin at its upper edge.
static void PaintMistBelow(Brush& brush, float top) {
  const Vec2 size = brush.Size();
  const float depth = size.y - top;
  const auto mist = [=](float x, float y) {
    const float down = (y - top) / depth, wisps = 0.5f * Noise(x / 190, y / 26, /*seed=*/97);
    const Color color = Mix(lightPaper, Rgb(0xcdd0c0), std::max(0.0f, 0.35f + wisps));
    return Thin(color, 0.94f * std::clamp(5 * down + wisps, 0.0f, 1.0f));
  };
  brush.FillWithin({{0, top}, {size.x, depth}}, Everywhere(), Interpolated(mist));
}

// Paints clouds from y = `top` to the lower edge, in rows from back to front. Near clouds are
// larger, and further apart.
void PaintSeaOfClouds(Brush& brush, float top) {
  PaintMistBelow(brush, top);
  const Vec2 size = brush.Size();
  const float depth = size.y - top;
  constexpr int cloudsPerRow = 3;
  const int rows = std::clamp(static_cast<int>(depth / (0.12f * size.x)), 2, 5);
  for (int row = 0; row < rows; ++row) {
    const float near = static_cast<float>(row) / (rows - 1);           // from 0 to 1
    const float down = 0.05f + 0.87f * near * (0.55f + 0.45f * near);  // rows get further apart
    const float halfWidth = 0.17f * size.x + 0.15f * depth * near;
    for (int i = 0; i < cloudsPerRow; ++i) {
      // Every second row is shifted by half of the distance, so that its clouds lie in the gaps.
      const float shift = row % 2 ? 0.24f : 0;
      const float chance = 0.07f * Random(cloudsPerRow * row + i, /*seed=*/95);
      const float across = 0.46f * i - 0.08f + shift + chance;  // 0 on the left, 1 on the right
      const Vec2 middle{size.x * across, top + depth * down};
      PaintPaperCloud(brush, middle, Vec2{1, 0.36f} * halfWidth, /*seed=*/row + i);
    }
  }
}
