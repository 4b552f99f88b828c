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
  const float peak = height(ridge.width * size.x / 3, /*curve=*/3);
  // Powers make the summits steep, and the valleys flat.
  const float rise = 0.75f * std::pow(mountain, 2.0f) + 0.6f * std::pow(peak, 3.0f);
  const float side = 2 * x / size.x - 1;                    // from -1 (left) to 1 (right)
  const float lowered = 1 - ridge.gap * (1 - side * side);  // most in the middle
  return (ridge.base - ridge.height * rise * lowered) * size.y;
}

namespace {

// The y positions of a ridge's edge, for each unit of the width.
using Edge = std::vector<float>;

// Returns the edge of a ridge, with small rocks on it.
Edge RockyEdge(const Ridge& ridge, Vec2 size, float unit) {
  Edge edge;
  for (float x = 0; x <= size.x + 2; ++x) {
    const float rocks = 5 * Noise(x / 17, 5, ridge.seed) + 2 * Noise(x / 6, 6, ridge.seed);
    edge.push_back(Crest(ridge, size, x) + rocks * unit);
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

// Draws the rocks of a ridge with a brush: a line along its edge, and random strokes that run down
// its slopes and fade.
void DrawRocks(Brush& brush, const Ridge& ridge, const Edge& edge, float unit, Rect region) {
  constexpr float longest = 95, strokeWidth = 5, lineWidth = 2.5f;  // in units
  const auto inkAt = [&](float x, float y) {
    const float below = Below(edge, x, y), down = std::max(0.0f, (y - At(edge, x)) / unit);
    const bool isOutside = below < -0.5f || down > longest;
    if (isOutside) return Thin(ridge.color, 0);
    // Strokes lean to the side to which the slope falls. This is where the one at this point began.
    const float start = x / unit - 0.7f * Slope(edge, x, /*around=*/14 * unit) * down;
    // Each has a random strength, which changes on its way down. Weak ones can't be seen.
    const float strength = Noise(start / strokeWidth, down / 34, ridge.seed + 6);  // from -1 to 1
    const float stroke = std::clamp(2 * strength - 0.35f, 0.0f, 1.0f) * Eased(1 - down / longest);
    const float line = 0.8f * std::clamp(lineWidth * unit - below, 0.0f, 1.0f);
    const float smoothEdge = std::min(below + 0.5f, 1.0f);  // half of the ink on the edge itself
    const Color ink = Darker(ridge.color, 0.45f);
    return Thin(ink, ridge.rocks * smoothEdge * std::max(line, stroke));
  };
  brush.FillWithin(region, Everywhere(), inkAt);
}

}  // namespace

// Paints a chain of mountains, which fades downwards into mist. `unit` is the size of its details.
void PaintRidge(Brush& brush, const Ridge& ridge, float unit) {
  const Vec2 size = brush.Size();
  const Edge edge = RockyEdge(ridge, size, unit);
  const float valleys = ridge.base * size.y;          // their y position
  const float depth = 1.15f * ridge.height * size.y;  // of the mist, until it hides everything
  const auto inMist = [&](float x, float y) {
    // The mist lies in the valleys, so it is nearly as high below a peak as elsewhere.
    const float mist = valleys + 0.3f * (Crest(ridge, size, x) - valleys);  // its upper end
    const float down = std::max(0.0f, (y - mist) / depth);
    const float wisps = 0.5f * down * Noise(x / 120, y / 24, ridge.seed + 1);
    const Color paler = Mix(ridge.color, lightPaper, 0.45f * down);
    return Thin(paler, ridge.opacity * Eased(1 - down + wisps));
  };
  const auto mountains = [&](float x, float y) { return -Below(edge, x, y); };  // negative inside
  const float top = *std::ranges::min_element(edge) - 2, foot = valleys + 1.8f * depth;
  const Rect region{{0, top}, {size.x, foot - top}};
  brush.FillWithin(region, mountains, Interpolated(inMist));
  if (ridge.rocks > 0) DrawRocks(brush, ridge, edge, unit, region);
}

// Paints a ridge whose `base` and `height` are in units, and not in parts of the picture.
void PaintRidgeInUnits(Brush& brush, Ridge ridge, float unit) {
  ridge.base *= 1 / brush.Size().y;
  ridge.height *= 1 / brush.Size().y;
  PaintRidge(brush, ridge, unit);
}
