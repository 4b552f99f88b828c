#include "theme/Ridges.h"

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

// Returns which part of their height the mountains have at a place: all of it at both sides of the
// picture, and less in its middle if the ridge has a gap there. `across` is 0 on the left, 1 on the
// right.
static float HeightBesideGap(float gap, float across) {
  const float nearMiddle = 4 * across * (1 - across);  // 0 at both sides, 1 in the middle
  return 1 - gap * nearMiddle;
}

// Returns the y position of a ridge's edge at x, in a picture of this size. The ridge consists of
// broad mountains, on which there are narrow peaks. Both have random heights, which are always the
// same for a seed.
float Crest(const Ridge& ridge, Vec2 size, float x) {
  const float mountainWidth = ridge.width * size.x, peakWidth = mountainWidth / 3;
  // Noise() is a random landscape, seen from above. The heights along any line in it will do, but
  // mountains and peaks need different lines.
  constexpr float lineOfMountains = 0, lineOfPeaks = 3;
  const float mountain = (Noise(x / mountainWidth, lineOfMountains, ridge.seed) + 1) / 2;
  const float peak = (Noise(x / peakWidth, lineOfPeaks, ridge.seed) + 1) / 2;  // from 0 to 1
  // Squares make the summits steep, and the valleys flat. Peaks are half as high as mountains.
  const float rise = 0.8f * mountain * mountain + 0.4f * peak * peak;
  // A ridge can have a gap: its mountains are lower in the middle of the picture.
  const float height = ridge.height * rise * HeightBesideGap(ridge.gap, x / size.x);
  return (ridge.base - height) * size.y;
}

namespace {

// The y positions of a ridge's edge, for each unit of the width.
using Edge = std::vector<float>;

// Returns the edge of a ridge, which small rocks make uneven. It goes on a little beyond the
// picture, because the slope at each place is measured towards the next one.
Edge RockyEdge(const Ridge& ridge, Vec2 size, float scale) {
  const float rockHeight = 6 * scale, rockWidth = 12 * scale;
  constexpr float anyLine = 5;  // of a random pattern, along which the heights of rocks are read
  Edge edge;
  for (float x = 0; x <= size.x + 2; ++x) {
    const float upOrDown = rockHeight * Noise(x / rockWidth, anyLine, ridge.seed);
    edge.push_back(Crest(ridge, size, x) + upOrDown);
  }
  return edge;
}

// Returns the y position of an edge, also between two units of the width.
float YOf(const Edge& edge, float x) {
  const size_t unit = static_cast<size_t>(x);
  return edge[unit] + (edge[unit + 1] - edge[unit]) * (x - static_cast<float>(unit));
}

// Returns how far a point below an edge is from it, at a right angle to the edge. For points above
// it, this is less than 0.
float DistanceBelow(const Edge& edge, float x, float y) {
  const float fall = YOf(edge, x + 1) - YOf(edge, x);
  return (y - YOf(edge, x)) / std::hypot(1.0f, fall);
}

// Returns how steeply an edge falls to the right, between two places on both sides of x. It is
// below 0 where the edge rises.
float Slope(const Edge& edge, float x, float toSides) {
  const float left = std::max(0.0f, x - toSides);
  const float right = std::min(x + toSides, static_cast<float>(edge.size() - 2));
  return (YOf(edge, right) - YOf(edge, left)) / (right - left);
}

constexpr float longestStroke = 95;

// Returns how much ink the strokes of a brush leave on a slope, from 0 to 1. They begin on the edge
// of the mountain, run down to the side to which it falls, and fade. `down` is how far the point is
// below the edge. `slope` is above 0 where the edge falls to the right.
float InkOnSlope(float x, float down, float slope, int seed) {
  constexpr float strokeWidth = 5, spotLength = 34;  // a stroke consists of dark and light spots
  // How far a stroke runs to the right for each unit down. It leans more where the edge is steeper,
  // but never so much that it would seem to lie. This isn't how rocks are built, it only looks
  // good.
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
    const float down = (y - YOf(edge, x)) / scale;  // from the edge straight above
    if (down < 0 || down > longestStroke) return Thin(darkInk, 0);
    const bool isOnLine = DistanceBelow(edge, x, y) < lineWidth;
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
    // How deep the point is in the mist: 0 above it, and 1 where the mountains are hidden. The mist
    // is as deep as the mountains are high.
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
  // A shape is a function that says how far a point is from its edge, and is negative inside.
  const auto mountains = [&](float x, float y) { return -DistanceBelow(edge, x, y); };
  constexpr float softEdge = 2;
  const float top = *std::ranges::min_element(edge) - softEdge;
  // Nothing of the mountains is visible below this: the mist that begins at their base hides them
  // completely, even where it is thinnest, at twice their own height below it.
  const float bottom = (ridge.base + 2 * ridge.height) * size.y;
  const Rect region{{0, top}, {size.x, bottom - top}};
  brush.FillWithin(region, mountains, FadingIntoMist(ridge, size));
  if (ridge.inkStrength > 0) DrawWithInk(brush, ridge, edge, scale, region);
}
