#include "theme/Strokes.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Returns a colour with streaks, so thin that each line of pixels has others.
static auto Streaks(Color dark, Color light) {
  return
      [=](float x, float y) { return Mix(dark, light, 0.25f + 0.35f * Noise(x / 130, y / 5, 8)); };
}

// Paints a broad stroke that fills the picture. Where it begins and ends, single hairs of the brush
// show.
void PaintStroke(Brush& brush, Color dark, Color light) {
  const Vec2 size = brush.Size();
  constexpr float endMargin = 22, sideMargin = 3;  // from the picture's edge to the stroke
  const auto stroke = [size](float x, float y) {   // negative inside the stroke
    const float side = y > size.y / 2 ? 1 : 0;     // the lower side has other bumps than the upper
    const float bumps = 2.2f * Noise(x / 40, side, 5);
    const float beyondSide = sideMargin - std::min(y, size.y - y) + bumps;
    const float fromEnd = std::min(x, size.x - x);
    if (fromEnd > endMargin + 26) return beyondSide;  // further than any hair reaches
    const float hairs = 15 * Noise(x / 60, y / 2.2f, 2) + 9 * Noise(x / 20, y / 5, 3);
    return std::max(endMargin - fromEnd + hairs, beyondSide);
  };
  brush.Fill(stroke, Interpolated(Streaks(dark, light), /*spacing=*/1), /*softness=*/2);
}

// Paints a short, broad stroke behind a word. It is round at the left, where the brush was set
// down, and dry at the right, where it was lifted.
void PaintWordStroke(Brush& brush, Color dark, Color light) {
  const Vec2 size = brush.Size();
  const float half = size.y / 2;
  const auto stroke = [=](float x, float y) {  // negative inside the stroke
    const float fromMiddle = (y - half) / half, roundness = fromMiddle * fromMiddle;
    const float bumps = 1.6f * Noise(x / 40, fromMiddle > 0 ? 1 : 0, 5);
    const float beyondSide = 3.5f + bumps - std::min(y, size.y - y);
    if (x > 15 && x < size.x - 24) return beyondSide;  // far from both ends
    const float start = 3 + 9 * roundness * roundness + Noise(0, y / 6, 2);
    const float hairs = 7 * Noise(x / 50, y / 2.6f, 3);
    const float end = size.x - 8 - 4 * roundness + 3 * fromMiddle + hairs;
    return std::max({start - x, x - end, beyondSide});
  };
  const auto ground = Streaks(dark, light);
  const auto paint = [=](float x, float y) {
    const float dryness = (x / size.x - 0.72f) * 2.5f;
    if (dryness <= 0) return ground(x, y);
    const float gap = std::clamp(3 * Noise(x / 70, y / 1.7f, 9) - 0.6f, 0.0f, 1.0f);
    return Thin(ground(x, y), 1 - dryness * gap);
  };
  brush.Fill(stroke, paint, /*softness=*/1.5f);
}

// Paints a thin horizontal line like a brush stroke. Its ends are thin, mostly the right one.
void PaintRule(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto line = [size](float x, float y) {  // negative inside the line
    constexpr float halfTurn = 3.1416f;
    const float part = x / size.x;  // 0 at the left end, 1 at the right end
    const float thinEnds = std::pow(std::sin(part * halfTurn), 0.4f), thinRight = 1 - 0.45f * part;
    const float halfThickness = size.y * 0.36f * thinEnds * thinRight;
    const float bend = 0.4f * Noise(x / 50, 0, 4);
    return std::abs(y - size.y / 2 - bend) - halfThickness;
  };
  brush.Fill(line, Thin(ink, 0.8f));
}

// Paints a short stroke, which gets thinner until the brush runs dry at the right end.
void PaintUnderline(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const auto stroke = [size](float x, float y) {  // negative inside the stroke
    const float part = x / size.x;
    const float roundStart = std::min(1.0f, std::sqrt(x / 6));
    const float halfThickness = size.y * (0.30f - 0.22f * part) * roundStart;
    const float hairs = 2.5f * part * Noise(x / 22, y / 1.1f, 2);
    return std::abs(y - size.y / 2 - Noise(x / 30, 0, 4)) - halfThickness + hairs;
  };
  brush.Fill(stroke, color);
}

// Paints a vertical stroke of ink, which is thin at both ends.
void PaintUpright(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto line = [size](float x, float y) {
    const float part = y / size.y, ends = std::min({1.0f, 12 * part, 5 * (1 - part)});
    const float bend = 0.5f * Noise(y / 46, 0, /*seed=*/6);
    return std::abs(x - size.x / 2 - bend) - size.x * 0.28f * ends;
  };
  brush.Fill(line, Thin(ink, 0.8f));
}

// Paints the dark bar at the top or the bottom of the screen, with a torn edge and a golden line.
void PaintBar(Brush& brush, bool isTop) {
  const Vec2 size = brush.Size();
  constexpr float edge = 9, goldLine = 17;  // their distance from the picture's inner side
  const float goldLineY = isTop ? size.y - goldLine : goldLine;
  const auto fromInnerSide = [=](float y) { return isTop ? size.y - y : y; };
  const auto torn = [=](float x, float y) {  // negative inside the bar
    constexpr float deepestTear = 6;
    const float toEdge = edge - fromInnerSide(y);
    if (toEdge < -deepestTear) return toEdge;
    const float largeTears = 3.5f * Noise(x / 46, 0, /*seed=*/4);
    return toEdge + largeTears + 1.6f * Noise(x / 9, 1, /*seed=*/5);  // and small ones
  };
  const auto ground = [](float x, float y) {  // with long, light stains
    return Mix(night, Rgb(0x443a35), 0.35f + 0.35f * Cloud(x / 160, y / 26, /*seed=*/6));
  };
  const auto line = [=](float x, float y) {
    const float wave = 0.7f * Noise(x / 60, 0, /*seed=*/4), halfThickness = 0.6f;
    return std::abs(fromInnerSide(y) - goldLine - wave) - halfThickness;
  };
  brush.Fill(TrueDistance(torn), Interpolated(ground, 2));
  const Rect aroundLine{{0, goldLineY - 3}, {size.x, 6}};
  brush.FillWithin(aroundLine, line, Thin(gold, 0.75f));
}
