#include "theme/Grounds.h"

#include "theme/Curves.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a flat stroke of a brush that is nearly dry, so that the paper shows between its hairs.
void PaintDryStroke(Brush& brush, Vec2 middle, Vec2 half, Color color, int seed) {
  const auto ink = [=](float x, float y) {
    const float along = (x - middle.x) / half.x, across = (y - middle.y) / half.y;  // from -1 to 1
    const float hairs =
        Noise(x / 60, across * 4, seed) + 0.6f * Noise(x / 21, across * 9, seed + 1);
    const float toMiddle = 0.75f - along * along - 0.7f * across * across;  // negative at the ends
    return Faded(color, std::clamp(toMiddle + 0.55f * hairs, 0.0f, 1.0f));
  };
  brush.FillWithin(RectAround(middle, half * 1.2f), Everywhere(), ink);
}

// Paints a tuft of grass. Its blades spread to both sides, and the wind bends all to the right. The
// middle ones are the longest.
void PaintTuft(Brush& brush, Vec2 root, float height, Color color, int seed) {
  constexpr int blades = 9;
  for (int i = 0; i < blades; ++i) {
    const float side = 2.0f * i / (blades - 1) - 1;  // from -1 (left) to 1 (right)
    const float length = height * (1 - 0.45f * side * side + 0.25f * Random(i, seed));
    const Vec2 foot = root + Vec2{0.28f * side * height, 0};
    const Vec2 bend = foot + Vec2{0.15f * side * height, -0.7f * length};
    const float wind = 0.35f;
    const Vec2 tip = foot + Vec2{(0.5f * side + wind) * height, -length};
    brush.FillWithin(Around({foot, bend, tip}, /*margin=*/3),
                     Stroke({foot, bend, tip, /*startWidth=*/0.07f * height, /*endWidth=*/0.4f}),
                     color);
  }
}

// Paints a stone, lit from above, with its shadow on the ground.
void PaintBoulder(Brush& brush, Vec2 middle, float half, Color earth, int seed) {
  const auto stone = [=](float x, float y) {  // round above, and nearly flat below
    const Vec2 at{(x - middle.x) / half, (y - middle.y) / half};
    const float away = std::hypot(at.x, at.y / (at.y < 0 ? 0.62f : 0.22f));  // 1 on its edge
    const float bumps = 0.22f * Noise(x / half * 2, y / half * 2, seed);
    return (away - 1 - bumps) * half / 2;  // half as much, since the stone is flat
  };
  const auto light = [=](float x, float y) {
    const float clefts = 0.35f * Noise(x / half * 3, y / half * 1.5f, seed + 1);
    const float down = (y - middle.y) / half + 0.6f + clefts;
    const Color lit = Mix(earth, lightPaper, 0.45f), dark = Darker(earth, 0.5f);
    return Mix(lit, dark, std::clamp(1.1f * down, 0.0f, 1.0f));
  };
  const Vec2 reach{half * 1.9f, half};
  const Rect region = RectAround(middle, reach);
  const auto shadow = Oval(middle + Vec2{0.2f, 0.15f} * half, Vec2{1.25f, 0.2f} * half);
  brush.FillWithin(region, shadow, Thin(Darker(earth, 0.5f), 0.4f), /*softness=*/half * 0.2f);
  brush.FillWithin(region, stone, light);
}
