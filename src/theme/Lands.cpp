#include "theme/Lands.h"

#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

// Paints a dashed line from the left to the right, which bends like a path on a map. Some roads
// bend up and others down, which depends on their length.
void PaintRoad(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float width = 2.6f, dash = 13;    // the length of a dash and the gap behind it
  const float chance = std::sin(size.x / 6);  // from -1 to 1, different for each length
  const float middle = size.y / 2, bend = 0.4f * size.y * chance;
  const Curve road{{0, middle}, {size.x / 2, middle + bend}, {size.x, middle}, width, width};
  const int dashes = std::max(1, static_cast<int>(size.x / dash));
  for (int i = 0; i < dashes; ++i) {
    const Vec2 start = road.At((i + 0.2f) / dashes), end = road.At((i + 0.8f) / dashes);
    brush.FillWithin(Around({start, end}, /*margin=*/4), Line(start, end, width),
                     Thin(Rgb(0x4a3a30), 0.75f), /*softness=*/1);
  }
}

// Paints the edge of a map, where the land fades into paper, with two ink lines around it.
void PaintMapEdge(Brush& brush) {
  constexpr float fade = 24;  // over this width
  const auto inner = Box(brush.WithinMargin(fade), /*radius=*/6);
  brush.Fill(Everywhere(), [=](float x, float y) {
    return Thin(paper, std::clamp(inner(x, y) / fade, 0.0f, 1.0f));  // 1 on the picture's edge
  });
  DrawFrame(brush, /*inset=*/3, /*width=*/2.4f, Thin(ink, 0.85f));
  DrawFrame(brush, /*inset=*/9, /*width=*/1, Thin(ink, 0.6f));
}
