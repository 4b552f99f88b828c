#include "theme/GuidePictures.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

void PaintSpotlight(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = brush.Size().x * 0.4f;
  brush.Fill(TrueDistance(
                 [=](float x, float y) { return radius - std::hypot(x - center.x, y - center.y); }),
             Rgb(0x191412), radius * 0.05f);
}

// Paints a ring with rays, which draws the player's attention to a button. While `part` grows from
// 0 to 1, the ring gets narrower and turns.
void PaintGather(Brush& brush, float part) {
  constexpr int rays = 12;
  constexpr float fullTurn = 6.2832f, betweenRays = fullTurn / rays;
  const Vec2 center = brush.Size() * 0.5f;
  const float widest = center.x - 4, least = center.x * 0.62f;
  const float radius = widest + (least - widest) * part;
  brush.Fill(Outline(Rough(Disc(center, radius), 0.8f, 3), 1.5f + 3 * part),
             Thin(gold, 0.35f + 0.6f * part));
  for (int i = 0; i < rays; ++i) {
    const float angle = i * betweenRays + part * 0.8f;
    const Vec2 way{std::cos(angle), std::sin(angle)};
    brush.Fill(Line(center + way * radius, center + way * std::min(widest, radius + 12), 2.6f),
               Thin(lightPaper, 0.4f + 0.5f * part));
  }
}

// Paints a hand that points to the upper left, with a red sleeve. The tutorial shows it.
void PaintFinger(Brush& brush) {
  constexpr float drawnWidth = 122;  // the picture's width in the units that `at` takes
  const float u = brush.Size().x / drawnWidth;
  const auto at = [u](float x, float y) { return Vec2{x * u, y * u}; };
  const auto hand = [=](float grown) {  // `grown` is how much larger it is on all sides
    return [=](float x, float y) {
      const float finger = Line(at(16, 14), at(48, 52), 17 * u)(x, y);
      const float knuckles = Line(at(50, 44), at(66, 60), 24 * u)(x, y);
      const float thumb = Line(at(40, 62), at(58, 72), 20 * u)(x, y);
      const float palm = Line(at(60, 62), at(74, 76), 34 * u)(x, y);
      return std::min({finger, knuckles, thumb, palm}) - grown;
    };
  };
  const auto shadow = [=](float x, float y) { return hand(2 * u)(x - 2 * u, y - 4 * u); };
  const auto sleeve = Line(at(80, 82), at(94, 96), 42 * u);
  brush.Fill(shadow, Thin(night, 0.5f), 6 * u);
  brush.Fill(sleeve, sealRed);
  brush.Fill(Outline(sleeve, 2 * u), Thin(gold, 0.9f));
  brush.Fill(hand(2.4f * u), ink);
  brush.Fill(hand(0), lightPaper);
  brush.Fill(Line(at(44, 60), at(56, 68), 2 * u), Thin(ink, 0.7f));  // folds between the fingers
  brush.Fill(Line(at(54, 50), at(64, 58), 2 * u), Thin(ink, 0.7f));
}
