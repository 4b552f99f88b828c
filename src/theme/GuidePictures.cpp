#include "theme/GuidePictures.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a dark page with a round hole, through which a part of the real page is seen.
void PaintSpotlight(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = brush.Size().x * 0.4f;
  const auto aroundHole =
      DistanceToEdge([=, hole = Disc(center, radius)](float x, float y) { return -hole(x, y); });
  brush.Fill(aroundHole, Rgb(0x191412), /*softness=*/radius * 0.05f);
}

// Paints a ring with rays, which draws the player's attention to a button. While `part` grows from
// 0 to 1, the ring gets narrower and turns.
void PaintGather(Brush& brush, float part) {
  constexpr int rays = 12;
  constexpr float fullTurn = 6.2832f, betweenRays = fullTurn / rays;
  const Vec2 center = brush.Size() * 0.5f;
  const float widest = center.x - 4, narrowest = center.x * 0.62f;
  const float radius = widest + (narrowest - widest) * part;
  brush.Fill(Outline(Rough(Disc(center, radius), 0.8f), 1.5f + 3 * part),
             Thin(gold, 0.35f + 0.6f * part));
  for (int i = 0; i < rays; ++i) {
    constexpr float wholeTurn = 0.8f;  // how far the ring turns until the end, in radians
    const float angle = i * betweenRays + part * wholeTurn;
    const Vec2 way{std::cos(angle), std::sin(angle)};
    const Vec2 inner = center + way * radius;
    const Vec2 outer = center + way * std::min(widest, radius + 12);
    brush.Fill(Line(inner, outer, /*width=*/2.6f), Thin(lightPaper, 0.4f + 0.5f * part));
  }
}
