#pragma once

#include "theme/Brush.h"
#include "theme/Palette.h"

// Colours that change slowly, as on cloth, wood and old paper. `stains` says how strong the faint
// stains on them are: 0 for none.

// Colours that change from the upper edge of a place to the lower one.
inline auto Downwards(Rect place, Color above, Color below, float stains = 0.15f) {
  return CoarselySampled([=](float x, float y) {
    const float down = (y - place.min.y) / place.size.y;
    return Mix(above, below, down + stains * Cloud(x / 40, y / 40));
  });
}

// Colours that change from the middle of a disc to its edge.
inline auto Outwards(Vec2 middle, float radius, Color inside, Color outside, float stains = 0.15f) {
  return CoarselySampled([=](float x, float y) {
    const float away = std::hypot(x - middle.x, y - middle.y) / radius;
    return Mix(inside, outside, away + stains * Cloud(x / 40, y / 40));
  });
}

// Returns the colours of paper with faint stains, which are about `size` wide. `darkness` is how
// dark the paper is on the whole, from 0 to 1.
inline auto Stained(Color paper, float darkness, float size) {
  return CoarselySampled([=](float x, float y) {
    return Mix(paper, Palette::shade,
               darkness * (1 + 0.8f * Noise(x / size, y / size, /*seed=*/3)));
  });
}

inline auto PaperOfPages() {
  return Stained(Palette::paper, /*darkness=*/0.10f, /*size=*/150);
}

// Paints the soft shadow of a box, a little lower than the box itself.
inline void PaintShadow(Brush& brush, Rect box, float radius, Color color, float softness = 5) {
  const Rect lower{box.min + Vec2{0, softness / 2}, box.size};
  brush.Fill(Box(lower, radius), color, softness);
}

// Draws a frame by hand, at this distance from the picture's edges.
inline void DrawFrame(Brush& brush, float inset, float width, Color color, float radius = 4) {
  brush.Fill(Outline(Rough(Box(brush.WithinMargin(inset), radius), 0.4f), width), color);
}

// Returns a number that grows with `part` from 0 to 1, but slowly at both ends. A colour that fades
// like this has no visible edge. A part below 0 counts as 0, and one above 1 as 1.
inline float SmoothStep(float part) {
  part = std::clamp(part, 0.0f, 1.0f);
  return part * part * (3 - 2 * part);
}
