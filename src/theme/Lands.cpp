#include "theme/Lands.h"

#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

// Paints a dashed line from the left to the right, which bends like a path on a map.
void PaintRoad(Brush& brush) {
  const Vec2 size = brush.Size(), left{0, size.y / 2}, right{size.x, size.y / 2};
  // Half of all roads bend up, as if by chance. But a road must always look the same, so this
  // depends on its width.
  const bool bendsUp = static_cast<int>(size.x) % 2 == 0;
  const Vec2 bend{size.x / 2, bendsUp ? 0.25f * size.y : 0.75f * size.y};
  const Curve road{left, bend, right};
  constexpr float dashAndGap = 13;
  const float dashes = std::max(1.0f, std::floor(size.x / dashAndGap));
  for (float i = 0; i < dashes; ++i) {
    // A fifth of its room is left free on both sides.
    const Vec2 start = road.At((i + 0.2f) / dashes), end = road.At((i + 0.8f) / dashes);
    brush.DrawLine(start, end, /*width=*/2.6f, Thin(Rgb(0x4a3a30), 0.75f));
  }
}

// Paints the edge of a map, where the land fades into paper, with two ink lines around it.
void PaintMapEdge(Brush& brush) {
  constexpr float paperWidth = 24;
  const auto land = Box(brush.WithinMargin(paperWidth), /*radius=*/6);
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float fromLand = std::max(0.0f, land(x, y));  // 0 on the land
    return Thin(paper, std::min(1.0f, fromLand / paperWidth));
  });
  DrawFrame(brush, /*inset=*/3, /*width=*/2.4f, Thin(ink, 0.85f));
  DrawFrame(brush, /*inset=*/9, /*width=*/1, Thin(ink, 0.6f));
}
