#include "theme/Landmarks.h"

#include <fmt/format.h>

#include "theme/Curves.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a drawing from assets/drawings/landmarks, which is `height` high from its foot.
void PaintLandmark(Brush& brush, std::string_view drawing, Vec2 foot, float height) {
  // The drawings are 1500 x 1250. In them, the height is 1000, and the foot is at 750, 1150.
  const Vec2 size = Vec2{1.5f, 1.25f} * height, toFoot = Vec2{0.75f, 1.15f} * height;
  PaintDrawing(brush, fmt::format("landmarks/{}", drawing), {foot - toFoot, size});
}

// Paints a flat cloud of pine needles, which is rough above and smooth below.
static void PaintNeedles(Brush& brush, Vec2 middle, float halfWidth, float treeHeight) {
  const Vec2 half = Vec2{1, 0.32f} * halfWidth;
  const auto needles = [=](float x, float y) {
    const float dx = (x - middle.x) / half.x, dy = (y - middle.y) / half.y;
    const float away = std::hypot(dx, dy > 0 ? 1.8f * dy : dy);  // 1 on the edge; flatter below
    const float tips = Noise(x / treeHeight * 26, y / treeHeight * 30, /*seed=*/14);
    return (away - 1) * half.y + 0.024f * treeHeight * tips;
  };
  const auto green = [=](float, float y) {       // darker below
    const float down = (y - middle.y) / half.y;  // from -1 to 1
    return Mix(Rgb(0x6f8a7c), Rgb(0x263632), std::clamp(0.75f + 0.7f * down, 0.0f, 1.0f));
  };
  brush.FillWithin(RectAround(middle, half * 1.2f), needles, green);
}

// Paints the trunk and the branches of a pine that reaches to the left. `unit` is the tree's
// height, negative in x if it reaches to the right.
static void PaintLimbs(Brush& brush, Vec2 foot, Vec2 unit) {
  const float height = unit.y;
  // As parts of the height, from the foot: where each begins, bends and ends, and its widths there.
  constexpr Curve limbs[] = {{{0.02f, 0}, {0.14f, -0.26f}, {-0.06f, -0.42f}, 0.085f, 0.060f},
                             {{-0.06f, -0.41f}, {-0.26f, -0.58f}, {-0.16f, -0.80f}, 0.060f, 0.022f},
                             {{-0.10f, -0.46f}, {-0.30f, -0.44f}, {-0.50f, -0.52f}, 0.040f, 0.014f},
                             {{0.04f, -0.34f}, {0.16f, -0.48f}, {0.26f, -0.50f}, 0.034f, 0.012f},
                             {{-0.18f, -0.62f}, {-0.04f, -0.74f}, {0.10f, -0.72f}, 0.026f, 0.010f}};
  const auto bark = [=](float x, float y) {  // with long streaks
    const float streaks = Noise(x / height * 45, y / height * 7.6f, /*seed=*/13);
    return Mix(Rgb(0x2b3230), Rgb(0xa9b0a3), std::clamp(0.06f + 0.22f * streaks, 0.0f, 1.0f));
  };
  for (const auto& [from, over, to, startWidth, endWidth] : limbs) {
    const Curve limb{foot + from * unit, foot + over * unit, foot + to * unit, startWidth * height,
                     endWidth * height};
    brush.FillWithin(Around({limb.from, limb.over, limb.to}, /*margin=*/limb.startWidth + 1),
                     Stroke(limb), bark);
  }
}

// Paints a pine that has grown over an abyss, with its needles in flat clouds.
void PaintCrookedPine(Brush& brush, Vec2 foot, float height, bool reachesRight) {
  const Vec2 unit{reachesRight ? -height : height, height};
  PaintLimbs(brush, foot, unit);
  struct Needles {
    Vec2 middle;
    float halfWidth;
  };
  constexpr Needles clouds[] = {{{-0.52f, -0.55f}, 0.21f}, {{0.27f, -0.53f}, 0.19f},
                                {{-0.30f, -0.68f}, 0.15f}, {{0.10f, -0.75f}, 0.18f},
                                {{-0.16f, -0.86f}, 0.22f}, {{-0.38f, -0.47f}, 0.13f}};
  for (const auto& [middle, halfWidth] : clouds)
    PaintNeedles(brush, foot + middle * unit, halfWidth * height, height);
}
