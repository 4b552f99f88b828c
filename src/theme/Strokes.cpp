#include "theme/Strokes.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// The functions for shapes below return how far a point is from the edge, negative inside.

// Returns a colour with streaks, so thin that each line of pixels has others.
static auto Streaks(Color dark, Color light) {
  return [=](float x, float y) {
    const float streak = 0.25f + 0.35f * Noise(x / 130, y / 5, /*seed=*/8);
    return Mix(dark, light, std::max(0.0f, streak));
  };
}

// Paints a broad stroke that fills the picture. Where it begins and ends, single hairs of the brush
// show.
void PaintStroke(Brush& brush, Color dark, Color light) {
  const Vec2 size = brush.Size();
  const auto stroke = [size](float x, float y) {     // the distance from its edge, negative inside
    constexpr float endMargin = 22, sideMargin = 3;  // from the picture's edge to the stroke
    const float ownBumps = y > size.y / 2 ? 1 : 0;   // so that both long sides differ
    const float bumps = 2.2f * Noise(x / 40, ownBumps, /*seed=*/5);
    const float beyondSide = sideMargin - std::min(y, size.y - y) + bumps;
    const float beyondEnd = endMargin - std::min(x, size.x - x);
    constexpr float longestHair = 26;
    if (beyondEnd < -longestHair) return beyondSide;
    const float hairs =
        15 * Noise(x / 60, y / 2.2f, /*seed=*/2) + 9 * Noise(x / 20, y / 5, /*seed=*/3);
    return std::max(beyondEnd + hairs, beyondSide);
  };
  brush.Fill(stroke, Interpolated(Streaks(dark, light), /*spacing=*/1), /*softness=*/2);
}

// A short, broad stroke. It is round at the left, where the brush was set down, and ends in single
// hairs at the right, where it was lifted. They reach a little further below than above. The shape
// is a function that returns how far a point is from the edge, negative inside.
static auto WordStroke(Vec2 size) {
  return [=](float x, float y) {
    const float fromMiddle = 2 * y / size.y - 1;    // -1 on the upper side, 1 on the lower one
    const float ownBumps = fromMiddle > 0 ? 1 : 0;  // so that both sides differ
    constexpr float sideMargin = 3.5f, startMargin = 3, endMargin = 8;  // to the picture's edge
    const float bumps = 1.6f * Noise(x / 40, ownBumps, /*seed=*/5);
    const float beyondSide = sideMargin + bumps - std::min(y, size.y - y);
    constexpr float roundStart = 15, longestHair = 24;  // how far both ends reach inwards
    const bool isFarFromEnds = x > roundStart && x < size.x - longestHair;
    if (isFarFromEnds) return beyondSide;
    const float toSide = fromMiddle * fromMiddle;  // 0 in the middle, 1 on both sides
    const float start = startMargin + 9 * toSide * toSide + Noise(0, y / 6, /*seed=*/2);
    const float hairs = 7 * Noise(x / 50, y / 2.6f, /*seed=*/3);
    const float end = size.x - endMargin - 4 * toSide + 3 * fromMiddle + hairs;
    const float beforeStart = start - x, beyondEnd = x - end;
    return std::max({beforeStart, beyondEnd, beyondSide});
  };
}

// Paints a short, broad stroke behind a word. Its right end is dry.
void PaintWordStroke(Brush& brush, Color dark, Color light) {
  const float width = brush.Size().x;
  const auto ink = [width, streaks = Streaks(dark, light)](float x, float y) {
    constexpr float wetPart = 0.72f;  // of the width; further right, the brush runs dry
    const float dryness = (x / width - wetPart) * 2.5f;  // up to 0.7 at the right end
    if (dryness <= 0) return streaks(x, y);
    // 1 between the hairs of the brush, where paper is seen, and 0 below them.
    const float gap = std::clamp(3 * Noise(x / 70, y / 1.7f, /*seed=*/9) - 0.6f, 0.0f, 1.0f);
    return Thin(streaks(x, y), 1 - dryness * gap);
  };
  brush.Fill(WordStroke(brush.Size()), ink, /*softness=*/1.5f);
}

// Paints a thin horizontal line like a brush stroke. Its ends are thin, mostly the right one.
void PaintRule(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto line = [size](float x, float y) {  // the distance from its edge, negative inside
    constexpr float halfTurn = 3.1416f;
    const float part = x / size.x;  // 0 at the left end, 1 at the right end
    const float thinEnds = std::pow(std::sin(part * halfTurn), 0.4f), thinRight = 1 - 0.45f * part;
    const float halfThickness = size.y * 0.36f * thinEnds * thinRight;
    const float bend = 0.4f * Noise(x / 50, 0, /*seed=*/4);
    return std::abs(y - size.y / 2 - bend) - halfThickness;
  };
  brush.Fill(line, Thin(ink, 0.8f));
}

// Paints a short stroke, which gets thinner until the brush runs dry at the right end.
void PaintUnderline(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const auto stroke = [size](float x, float y) {  // the distance from its edge, negative inside
    const float part = x / size.x;                // 0 at the left end, 1 at the right end
    constexpr float roundWidth = 6;               // of the left end
    const float roundStart = std::min(1.0f, std::sqrt(x / roundWidth));
    const float halfThickness = size.y * (0.30f - 0.22f * part) * roundStart;
    const float hairs = 2.5f * part * Noise(x / 22, y / 1.1f, /*seed=*/2);
    const float middle = size.y / 2 + Noise(x / 30, 0, /*seed=*/4);
    return std::abs(y - middle) - halfThickness + hairs;
  };
  brush.Fill(stroke, color);
}

// Returns how far a point is beyond the torn edge of a bar, if it is this far from the picture's
// side.
static float BeyondTornEdge(float x, float fromSide) {
  constexpr float margin = 9, deepestTear = 6;
  const float beyondEdge = margin - fromSide;
  if (beyondEdge < -deepestTear) return beyondEdge;
  const float largeTears = 3.5f * Noise(x / 46, 0, /*seed=*/4);
  const float smallTears = 1.6f * Noise(x / 9, 1, /*seed=*/5);
  return beyondEdge + largeTears + smallTears;
}

// Paints the dark bar at the top or the bottom of the screen. Its inner side, towards the page, has
// a torn edge and a golden line.
void PaintBar(Brush& brush, bool isTop) {
  const Vec2 size = brush.Size();
  const auto fromInnerSide = [=](float y) { return isTop ? size.y - y : y; };
  const auto bar = [=](float x, float y) { return BeyondTornEdge(x, fromInnerSide(y)); };
  const auto stained = [](float x, float y) {  // with long, light stains
    return Mix(night, Rgb(0x443a35), 0.35f + 0.35f * Cloud(x / 160, y / 26, /*seed=*/6));
  };
  brush.Fill(SafeDistance(bar), Interpolated(stained, /*spacing=*/2));

  constexpr float lineMargin = 17, halfThickness = 0.6f;
  const auto goldenLine = [=](float x, float y) {
    const float wave = 0.7f * Noise(x / 60, 0, /*seed=*/4);
    return std::abs(fromInnerSide(y) - lineMargin - wave) - halfThickness;
  };
  const float lineY = isTop ? size.y - lineMargin : lineMargin;
  brush.FillWithin({{0, lineY - 3}, {size.x, 6}}, goldenLine, Thin(gold, 0.75f));
}
