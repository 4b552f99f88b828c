#include "theme/Clouds.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

void PaintPaperCloud(Brush& brush, Vec2 middle, Vec2 half, int seed) {
  const char* drawing = seed % 2 ? "places/cloud" : "places/long-cloud";
  PaintDrawing(brush, drawing, {middle - half, half * 2});
}

void PaintSeaOfClouds(Brush& brush, float top) {
  const Vec2 size = brush.Size();
  const float depth = size.y - top;
  const auto mist = [=](float x, float y) {
    const float down = (y - top) / depth, wisps = 0.5f * Noise(x / 190, y / 26, /*seed=*/97);
    const Color color = Mix(lightPaper, Rgb(0xcdd0c0), 0.35f + wisps);
    return Thin(color, 0.94f * std::clamp(5 * down + wisps, 0.0f, 1.0f));
  };
  brush.FillWithin({{0, top}, {size.x, depth}}, Everywhere(), Interpolated(mist));
  constexpr int cloudsPerRow = 3;
  const int rows = std::clamp(static_cast<int>(depth / (0.12f * size.x)), 2, 5);
  for (int row = 0; row < rows; ++row) {  // near clouds are larger, and further apart
    const float near = static_cast<float>(row) / (rows - 1);
    for (int i = 0; i < cloudsPerRow; ++i) {
      const float shift = 0.24f * (row % 2) + 0.07f * Noise(row * 2.3f, i * 1.9f, 95);
      const float width = size.x * 0.17f + 0.15f * depth * near, height = 0.36f * width;
      const Vec2 middle{size.x * (0.46f * i - 0.08f + shift),
                        top + depth * (0.05f + 0.87f * near * (0.55f + 0.45f * near))};
      PaintPaperCloud(brush, middle, {width, height}, row + i);
    }
  }
}
