#include "theme/Grounds.h"

#include "theme/Curves.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a flat stroke of a brush that is nearly dry, so that the paper shows between its hairs.
void PaintDryStroke(Brush& brush, Vec2 middle, Vec2 half, Color color, int seed) {
  const auto ink = [=](float x, float y) {
    const float along = (x - middle.x) / half.x, across = (y - middle.y) / half.y;
    const float hairs =
        Noise(x / 60, across * 4, seed) + 0.6f * Noise(x / 21, across * 9, seed + 1);
    const float wet = 0.75f - along * along - 0.7f * across * across + 0.55f * hairs;
    return Thin(color, color.a / 255.0f * std::clamp(wet, 0.0f, 1.0f));
  };
  brush.FillWithin({middle - half * 1.2f, half * 2.4f}, Everywhere(), ink);
}

// Paints a tuft of grass that bends with the wind.
void PaintTuft(Brush& brush, Vec2 root, float height, Color color, int seed) {
  constexpr int blades = 9;
  for (int i = 0; i < blades; ++i) {
    const float spread = 2.0f * i / (blades - 1) - 1;  // from -1 (left) to 1 (right)
    const float length = height * (1 - 0.45f * spread * spread + 0.25f * Noise(i * 1.7f, 0, seed));
    const Vec2 from = root + Vec2{spread * height * 0.28f, 0};
    const Vec2 over = from + Vec2{spread * height * 0.15f, -length * 0.7f};
    const Vec2 tip = from + Vec2{(spread * 0.5f + 0.35f) * height, -length};
    brush.FillWithin(Around({from, over, tip}, 3), Stroke({from, over, tip, height * 0.07f, 0.4f}),
                     color);
  }
}

// Paints a stone, lit from above, with its shadow on the ground.
void PaintBoulder(Brush& brush, Vec2 middle, float half, Color earth, int seed) {
  const auto stone = [=](float x, float y) {
    const float dx = (x - middle.x) / half,
                dy = (y - middle.y) / (half * (y < middle.y ? 0.62f : 0.22f));
    return (std::hypot(dx, dy) - 1 - 0.22f * Noise(x / half * 2, y / half * 2, seed)) * half * 0.5f;
  };
  const auto light = [=](float x, float y) {
    const float down =
        (y - middle.y) / half + 0.6f + 0.35f * Noise(x / half * 3, y / half * 1.5f, seed + 1);
    return Mix(Mix(earth, lightPaper, 0.45f), Darker(earth, 0.5f), down * 1.1f);
  };
  const Vec2 reach{half * 1.9f, half};
  brush.FillWithin({middle - reach, reach * 2},
                   Oval(middle + Vec2{half * 0.2f, half * 0.15f}, {half * 1.25f, half * 0.2f}),
                   Thin(Darker(earth, 0.5f), 0.4f), half * 0.2f);
  brush.FillWithin({middle - reach, reach * 2}, stone, light);
}

void PaintMoonlitWater(Brush& brush, float shore, float moon, Color dark, Color light) {
  const Vec2 size = brush.Size();
  const float depth = size.y - shore;
  const auto water = [=](float x, float y) {
    const float down = (y - shore) / depth, side = std::abs(x / size.x - moon);
    const float path = std::clamp(1 - side * (7 - 3 * down), 0.0f, 1.0f);  // below the moon
    const float waves = Noise(x / (60 + 120 * down), y / (3 + 9 * down), /*seed=*/88);
    const float shine =
        0.30f * (1 - down) * (1 - down) + path * (0.42f - 0.3f * down) * (1 + waves);
    return Mix(dark, light, std::clamp(shine + 0.04f * waves, 0.0f, 1.0f));
  };
  brush.FillWithin({{0, shore}, {size.x, depth}}, Everywhere(), Interpolated(water, /*spacing=*/2));
}
