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
  const Vec2 center = brush.Size() * 0.5f;
  const float widest = center.x - 4, narrowest = 0.62f * center.x;
  const float radius = widest + (narrowest - widest) * part, outer = std::min(widest, radius + 12);
  const float opacity = 0.4f + 0.5f * part;
  brush.Fill(Outline(Rough(Disc(center, radius), 0.8f), /*width=*/3), Thin(gold, opacity));
  constexpr int rays = 12;
  constexpr float betweenRays = 360 / rays, wholeTurn = 45;  // degrees
  for (int i = 0; i < rays; ++i) {
    const auto onRay = [&](float distance) {
      return Turned(center + Vec2{distance, 0}, center, i * betweenRays + part * wholeTurn);
    };
    brush.Fill(Line(onRay(radius), onRay(outer), /*width=*/2.6f), Thin(lightPaper, opacity));
  }
}
