#include "theme/Ridges.h"

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

// Returns the y position of a ridge's edge at x, in a picture of this size. The ridge consists of
// broad mountains, each with about three narrow peaks. They are random, but always the same for a
// seed.
float Crest(const Ridge& ridge, Vec2 size, float x) {
  // Returns the height of a smooth random curve at a place, from 0 to 1.
  const auto heightOf = [&](int curve, float place) {
    return (Noise(place, static_cast<float>(curve), ridge.seed) + 1) / 2;
  };
  const float mountainsBefore = x / (ridge.width * size.x);  // how many are on the left of x
  const float mountain = heightOf(/*curve=*/0, mountainsBefore);
  const float peak = heightOf(/*curve=*/3, 3 * mountainsBefore);  // any curve but 0 would do
  // Squares make the summits steep, and the valleys flat. Peaks are half as high as mountains.
  const float rise = 0.8f * mountain * mountain + 0.4f * peak * peak;
  // The peaks in the middle of the picture are lower if the ridge has a gap there.
  const float side = 2 * x / size.x - 1;               // from -1 (left) to 1 (right)
  const float nearMiddle = 1 - side * side;            // 0 at both sides, 1 in the middle
  const float remaining = 1 - ridge.gap * nearMiddle;  // part of the height
  return (ridge.base - ridge.height * rise * remaining) * size.y;
}

namespace {

// The y positions of a ridge's edge, for each unit of the width.
using Edge = std::vector<float>;

// Returns the edge of a ridge, up to a little beyond the picture. Small rocks make it uneven.
Edge RockyEdge(const Ridge& ridge, Vec2 size, float scale) {
  const float rockHeight = 6 * scale, rockWidth = 12 * scale;
  constexpr float anyRow = 5;  // of a random pattern, whose other rows would do as well
  Edge edge;
  for (float x = 0; x <= size.x + 2; ++x) {
    const float upOrDown = rockHeight * Noise(x / rockWidth, anyRow, ridge.seed);
    edge.push_back(Crest(ridge, size, x) + upOrDown);
  }
  return edge;
}

// Returns the y position of an edge, also between two units of the width.
float At(const Edge& edge, float x) {
  const size_t unit = static_cast<size_t>(x);
  return edge[unit] + (edge[unit + 1] - edge[unit]) * (x - static_cast<float>(unit));
}

// Returns how far a point is from an edge: above 0 for points below it. On a steep slope, the edge
// is nearer than the one straight above.
float Below(const Edge& edge, float x, float y) {
  const float fall = At(edge, x + 1) - At(edge, x);
  return (y - At(edge, x)) / std::hypot(1.0f, fall);
}

// Returns how steeply an edge falls to the right, between two places on both sides of x. It is
// below 0 where the edge rises.
float Slope(const Edge& edge, float x, float toSides) {
  const float left = std::max(0.0f, x - toSides);
  const float right = std::min(x + toSides, static_cast<float>(edge.size() - 2));
  return (At(edge, right) - At(edge, left)) / (right - left);
}

constexpr float longestStroke = 95;

// Returns how much ink the strokes of a brush leave on a slope, from 0 to 1. They begin on the edge
// of the mountain, run down to the side to which it falls, and fade. `down` is how far the point is
// below the edge. `slope` is above 0 where the edge falls to the right.
float InkOnSlope(float x, float down, float slope, int seed) {
  constexpr float strokeWidth = 5, spotLength = 34;  // a stroke consists of dark and light spots
  // How far a stroke runs to the right for each unit down. The slope is only a rough measure for
  // it, and more than 0.8 would look flat.
  const float aside = std::clamp(slope, -0.8f, 0.8f);
  const float start = x - aside * down;  // where the stroke through this point begins
  const float darkness = Noise(start / strokeWidth, down / spotLength, seed);  // from -1 to 1
  const float fading = Eased(1 - down / longestStroke);
  constexpr float contrast = 2;
  return std::clamp(contrast * darkness, 0.0f, 1.0f) * fading;  // no ink below 0
}

// Draws a ridge with ink: a line along its edge, and strokes that run down its slopes. With the
// `scale` 2, all of them are twice as large.
void DrawWithInk(Brush& brush, const Ridge& ridge, const Edge& edge, float scale, Rect region) {
  const Color darkInk = Darker(ridge.color, 0.45f);
  const float lineWidth = 2 * scale;
  const float toSides = 14 * scale;  // how far from a point its slope is measured
  const auto inkAt = [&](float x, float y) {
    const float down = (y - At(edge, x)) / scale;  // from the edge straight above
    if (down < 0 || down > longestStroke) return Thin(darkInk, 0);
    // Measured at a right angle to the edge, so that the line is equally wide on steep slopes.
    const bool isOnLine = Below(edge, x, y) < lineWidth;
    if (isOnLine) return Thin(darkInk, 0.8f * ridge.inkStrength);
    const float slope = Slope(edge, x, toSides);
    return Thin(darkInk, ridge.inkStrength * InkOnSlope(x / scale, down, slope, ridge.seed));
  };
  brush.FillRect(region, inkAt);
}

// Returns the colours of a ridge in a picture of this size, as a function of a point. The ridge
// fades downwards into mist, which begins at the height of the valleys. To save time, the colours
// are computed only at some points.
auto FadingIntoMist(const Ridge& ridge, Vec2 size) {
  return Gradual([=](float x, float y) {
    // 0 above the mist, and 1 as far down as the peaks are high.
    const float down = std::max(0.0f, (y / size.y - ridge.base) / ridge.height);
    constexpr float wispLength = 120, wispHeight = 24;
    const float wisp = Noise(x / wispLength, y / wispHeight, ridge.seed + 1);  // from -1 to 1
    const float hidden = down * (1 + wisp / 2);                                // the mist is uneven
    const Color paler = Mix(ridge.color, lightPaper, down / 2);
    return Thin(paler, ridge.opacity * Eased(1 - hidden));
  });
}

}  // namespace

// Paints a chain of mountains, which fades downwards into mist. With the `scale` 2, its rocks are
// twice as large.
void PaintRidge(Brush& brush, const Ridge& ridge, float scale) {
  const Vec2 size = brush.Size();
  const Edge edge = RockyEdge(ridge, size, scale);
  const auto mountains = [&](float x, float y) { return -Below(edge, x, y); };  // negative inside
  constexpr float softEdge = 2;
  const float top = *std::ranges::min_element(edge) - softEdge;
  const float bottom = (ridge.base + 2 * ridge.height) * size.y;  // there, the mist hides all
  const Rect region{{0, top}, {size.x, bottom - top}};
  brush.FillWithin(region, mountains, FadingIntoMist(ridge, size));
  if (ridge.inkStrength > 0) DrawWithInk(brush, ridge, edge, scale, region);
}
