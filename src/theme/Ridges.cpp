#include "theme/Ridges.h"

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

// Returns the y position of a ridge's edge at x. Its shape is random, but always the same for a
// seed: narrow peaks on broad mountains.
float Crest(const Ridge& ridge, Vec2 size, float x) {
  // Returns a height from 0 to 1. Noise() is a smooth curve from -1 to 1.
  const auto height = [&](float width, int curve) {
    return (Noise(x / width, curve, ridge.seed) + 1) / 2;
  };
  const float mountain = height(ridge.width * size.x, /*curve=*/0);
  const float peak = height(ridge.width * size.x / 3, /*curve=*/3);  // three on each mountain
  // Powers make the summits steep, and the valleys flat. Both parts are rarely highest at once, so
  // they may be more than 1 together.
  constexpr float ofMountain = 0.75f, ofPeak = 0.6f;
  const float rise = ofMountain * std::pow(mountain, 2.0f) + ofPeak * std::pow(peak, 3.0f);
  const float side = 2 * x / size.x - 1;                    // from -1 (left) to 1 (right)
  const float lowered = 1 - ridge.gap * (1 - side * side);  // most in the middle
  return (ridge.base - ridge.height * rise * lowered) * size.y;
}

namespace {

// The y positions of a ridge's edge, for each unit of the width.
using Edge = std::vector<float>;

// Returns the edge of a ridge, with small rocks on it, up to a little beyond the picture.
Edge RockyEdge(const Ridge& ridge, Vec2 size, float unit) {
  constexpr float rockHeight = 6, rockWidth = 12;
  Edge edge;
  for (float x = 0; x <= size.x + 2; ++x) {
    const float rock = rockHeight * unit * Noise(x / rockWidth, /*y=*/5, ridge.seed);
    edge.push_back(Crest(ridge, size, x) + rock);
  }
  return edge;
}

// Returns the height of an edge between two units of the width.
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

// Returns how steeply an edge falls to the right around a place. It is below 0 where it rises.
float Slope(const Edge& edge, float x, float around) {
  const float left = std::max(0.0f, x - around);
  const float right = std::min(x + around, static_cast<float>(edge.size() - 2));
  return std::clamp((At(edge, right) - At(edge, left)) / (right - left), -1.2f, 1.2f);
}

constexpr float longestStroke = 95;

// Returns how much ink the strokes of a brush leave on a slope, from 0 to 1. They run down from the
// edge, to the side to which it falls, and fade. `down` is how far the point is below the edge.
float InkOnSlope(float x, float down, float slope, int seed) {
  constexpr float strokeWidth = 5;
  const float begin = x - 0.7f * slope * down;  // where the stroke through this point begins
  // Each stroke has another strength, which also changes on its way. Half of them can't be seen.
  const float strength = 2 * Noise(begin / strokeWidth, down / 34, seed);
  return std::clamp(strength, 0.0f, 1.0f) * Eased(1 - down / longestStroke);
}

// Draws rocks on a ridge: a line along its edge, and strokes that run down its slopes.
void DrawRocks(Brush& brush, const Ridge& ridge, const Edge& edge, float unit, Rect region) {
  const Color ink = Darker(ridge.color, 0.45f);
  const auto inkAt = [&](float x, float y) {
    constexpr float lineWidth = 2, slopeWidth = 14;  // in units
    const float fromEdge = Below(edge, x, y), down = (y - At(edge, x)) / unit;
    const bool isSeen = fromEdge > 0 && down < longestStroke;
    if (!isSeen) return Thin(ink, 0);
    const bool isOnLine = fromEdge < lineWidth * unit;
    if (isOnLine) return Thin(ink, 0.8f * ridge.rocks);
    const float slope = Slope(edge, x, /*around=*/slopeWidth * unit);
    return Thin(ink, ridge.rocks * InkOnSlope(x / unit, down, slope, ridge.seed));
  };
  brush.FillWithin(region, Everywhere(), inkAt);
}

}  // namespace

// Paints a chain of mountains, which fades downwards into mist. `unit` is the size of its details.
void PaintRidge(Brush& brush, const Ridge& ridge, float unit) {
  const Vec2 size = brush.Size();
  const Edge edge = RockyEdge(ridge, size, unit);
  const float valleys = ridge.base * size.y;  // their y position, where the mist begins
  const float depth = ridge.height * size.y;  // of the mist, until it hides everything
  const auto inMist = [&](float x, float y) {
    constexpr float wispLength = 120, wispHeight = 24, unevenness = 0.5f;
    const float down = std::max(0.0f, (y - valleys) / depth);  // 0 above the mist, 1 below it
    const float wisp = Noise(x / wispLength, y / wispHeight, ridge.seed + 1);  // from -1 to 1
    const Color paler = Mix(ridge.color, lightPaper, down / 2);
    return Thin(paler, ridge.opacity * Eased(1 - down * (1 + unevenness * wisp)));
  };
  const auto mountains = [&](float x, float y) { return -Below(edge, x, y); };  // negative inside
  const float top = *std::ranges::min_element(edge) - 2;
  const float foot = valleys + 2 * depth;  // of the lowest wisps
  const Rect region{{0, top}, {size.x, foot - top}};
  brush.FillWithin(region, mountains, Interpolated(inMist));
  if (ridge.rocks > 0) DrawRocks(brush, ridge, edge, unit, region);
}
