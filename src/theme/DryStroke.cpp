#include "theme/DryStroke.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "theme/Brush.h"

namespace {

// A place on the way of the brush.
struct Step {
  Vec2 middle, toEdge;  // `toEdge` leads from the middle of the stroke to its edge
  float part;           // of the whole way, from 0 to 1
};

// Returns how wide a stroke is after this part of the way, as a part of its greatest width. It
// begins round, is widest after a quarter, and then gets narrower until its pointed end. This is
// half a wave; the root moves its highest place from the middle to there.
float WidthFactorAt(float part) {
  return std::sin(std::numbers::pi_v<float> * std::sqrt(part));
}

// Returns places along the line that a wide brush draws, at equal distances. Each also has the way
// from the line straight to the edge of the stroke, and says how much of the line is behind it.
// `width` is that of the stroke where it is widest.
std::vector<Step> StepsAlong(const Polyline& line, float width, float distance) {
  const std::vector<Vec2> points = PointsAlong(line, distance);
  const size_t last = points.size() - 1;  // at least 1, since both ends of the line are included
  std::vector<Step> steps;
  for (size_t i = 0; i <= last; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(last);  // of the way, from 0 to 1
    // The line's direction here is that from the place before to the one after. At its ends, one of
    // them is missing, and this place itself is taken.
    const Vec2 before = points[i > 0 ? i - 1 : 0], after = points[i < last ? i + 1 : last];
    const Vec2 along = after - before;
    const float length = std::max(Length(along), 1e-4f);         // never 0, to divide by it
    const Vec2 across = Vec2{-along.y, along.x} * (1 / length);  // is 1 long
    const float halfWidth = width / 2 * WidthFactorAt(part);     // the factor is from 0 to 1
    steps.push_back({points[i], /*toEdge=*/across * halfWidth, part});
  }
  return steps;
}

// Returns the trace that one hair of a wide brush leaves, as a closed shape. `side` is where the
// hair is in the brush: 0 in the middle, -1 and 1 at the edges. `width` is that of the trace, as a
// part of the whole stroke's width. `wetPart` is the part of the way after which the hair runs dry:
// from there on, the trace gets narrower and ends in a sharp tip.
Polyline TraceOf(const std::vector<Step>& steps, float side, float width, float wetPart) {
  constexpr float tipLength = 0.15f;  // as a part of the way
  std::vector<Vec2> left, right;
  for (const Step& step : steps) {
    const float inTip = std::max(0.0f, step.part - wetPart) / tipLength;  // 1 at the end of the tip
    if (inTip > 1) break;
    const Vec2 middle = step.middle + step.toEdge * side;
    // `toEdge` is half as long as the stroke is wide, so this is half of the trace's width.
    const Vec2 half = step.toEdge * (width * (1 - inTip));
    left.push_back(middle + half);
    right.push_back(middle - half);
  }
  // The shape goes along one side of the trace, and back on the other.
  std::vector<Vec2> contour = left;
  contour.insert(contour.end(), right.rbegin(), right.rend());
  return {contour, /*isClosed=*/true};
}

}  // namespace

// Returns the traces that the hairs of a wide brush leave along a line, as closed shapes. `gap` is
// the distance from one hair to the next. Each hair runs dry somewhere. With a dryness of 0, this
// is only at the end of the line, and with 1 it can be anywhere.
std::vector<Polyline> DryStroke(const Polyline& line, float width, float gap, float dryness) {
  if (line.points.size() < 2) return {};
  // The steps are so short that the traces look like curves.
  const std::vector<Step> steps = StepsAlong(line, width, /*distance=*/2 * gap);
  const float hairs = std::max(3.0f, std::floor(width / gap));  // how many there are
  // As a part of the stroke's width. Each trace is a little wider than the distance to the next, so
  // that they overlap.
  const float traceWidth = 1.25f / hairs;
  const int seed = static_cast<int>(line.points[0].x);  // so each line has other streaks
  std::vector<Polyline> traces;
  for (float hair = 0; hair < hairs; ++hair) {
    const float side = 2 * (hair + 0.5f) / hairs - 1;  // from -1 at one edge to 1 at the other
    // How early this hair runs dry: a random number from 0 to 1. The one of its neighbour is a
    // little similar, because Noise changes smoothly.
    constexpr float smoothness = 1.5f;
    const float earliness = (Noise(hair / smoothness, 0, seed) + 1) / 2;
    const float wetPart = 1 - dryness * earliness;  // of the way, on which the hair has ink
    traces.push_back(TraceOf(steps, side, traceWidth, wetPart));
  }
  return traces;
}
