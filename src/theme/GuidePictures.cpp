#include "theme/GuidePictures.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a dark page with a round hole, through which a part of the real page is seen.
void PaintSpotlight(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = brush.Size().x * 0.4f;
  const auto page = WithHole(Everywhere(), Disc(center, radius));
  brush.Fill(page, Rgb(0x191412), /*softness=*/radius * 0.05f);
}

// Paints a ring with rays, which draws the player's attention to a button. It is one picture of an
// animation. While `progress` grows from 0 to 1, the ring gets smaller and clearer, and turns by 45
// degrees.
void PaintAttentionRing(Brush& brush, float progress) {
  constexpr float rayLength = 12;
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = std::lerp(center.x - rayLength, 0.62f * center.x, progress);
  const float opacity = std::lerp(0.4f, 0.9f, progress);
  brush.Fill(Outline(Rough(Disc(center, radius), /*height=*/0.8f), /*width=*/3),
             WithOpacity(gold, opacity));
  constexpr int toNextRay = 30;  // degrees
  for (int ray = 0; ray < 360; ray += toNextRay) {
    const float degrees = ray + 45 * progress;
    const Vec2 start = Turned(center + Vec2{radius, 0}, /*around=*/center, degrees);
    const Vec2 end = Turned(center + Vec2{radius + rayLength, 0}, /*around=*/center, degrees);
    brush.DrawLine(start, end, /*width=*/2.6f, WithOpacity(lightPaper, opacity));
  }
}
