#include "theme/GuidePictures.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a dark page with a round hole, through which a part of the real page is seen.
void PaintSpotlight(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = brush.Size().x * 0.4f;
  const auto aroundHole =
      SafeDistance([=, hole = Disc(center, radius)](float x, float y) { return -hole(x, y); });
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

// Paints a hand that points to the upper left, with a red sleeve. The tutorial shows it.
void PaintFinger(Brush& brush) {
  constexpr float drawnWidth = 122;  // the picture's width in the units that `line` takes
  const float unit = brush.Size().x / drawnWidth;
  const auto line = [unit](Vec2 from, Vec2 to, float width) {
    return Line(from * unit, to * unit, width * unit);
  };
  const auto hand = [=](float x, float y) {  // the distance from its edge, negative inside
    const float finger = line({16, 14}, {48, 52}, 17)(x, y);
    const float knuckles = line({50, 44}, {66, 60}, 24)(x, y);
    const float thumb = line({40, 62}, {58, 72}, 20)(x, y);
    const float palm = line({60, 62}, {74, 76}, 34)(x, y);
    return std::min({finger, knuckles, thumb, palm});
  };
  const auto shadow = [=](float x, float y) { return hand(x - 2 * unit, y - 4 * unit); };
  const auto sleeve = line({80, 82}, {94, 96}, 42);
  brush.Fill(shadow, Thin(night, 0.5f), /*softness=*/8 * unit);
  brush.Fill(sleeve, sealRed);
  brush.Fill(Outline(sleeve, 2 * unit), Thin(gold, 0.9f));
  brush.Fill(Outline(hand, 4.8f * unit), ink);
  brush.Fill(hand, lightPaper);
  brush.Fill(line({44, 60}, {56, 68}, 2), Thin(ink, 0.7f));  // folds between the fingers
  brush.Fill(line({54, 50}, {64, 58}, 2), Thin(ink, 0.7f));
}
