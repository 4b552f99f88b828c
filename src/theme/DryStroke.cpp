#include "theme/DryStroke.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "theme/Brush.h"

namespace {

// A place on the way of the brush.
struct Step {
  Vec2 place, aside;  // `aside` leads from the middle of the line to its edge
  float part;         // of the whole way, from 0 to 1
};

// Returns points on a line with equal distances between them, close to `distance`.
std::vector<Vec2> EvenPoints(const std::vector<Vec2>& line, float distance) {
  float length = 0;
  for (size_t i = 1; i < line.size(); ++i) length += Length(line[i] - line[i - 1]);
  constexpr float fewestSteps = 4;
  const float step = length / std::max(fewestSteps, std::round(length / distance));
  std::vector<Vec2> points{line.front()};
  float passed = 0;  // the length of all sides before the current one
  for (size_t i = 1; i < line.size(); ++i) {
    const Vec2 from = line[i - 1], way = line[i] - from;
    const float side = Length(way);
    const auto toNextPoint = [&] { return step * static_cast<float>(points.size()) - passed; };
    while (side > 0 && toNextPoint() <= side) points.push_back(from + way * (toNextPoint() / side));
    passed += side;
  }
  return points;
}

// Returns how wide the pressed brush is after this part of its way, from 0 to 1. It is widest after
// a third, and a little is left at the end. This is half a wave, whose highest place is moved
// towards the beginning.
float Pressure(float part) {
  const float phase = 0.98f * std::pow(part, 0.62f);
  return std::pow(std::sin(std::numbers::pi_v<float> * phase), 0.85f);
}

// Returns places on the way of a brush, with equal distances between them. The harder the brush is
// pressed there, the wider it is.
std::vector<Step> StepsAlong(const Polyline& line, float width, float distance) {
  const std::vector<Vec2> points = EvenPoints(line.points, distance);
  const size_t last = points.size() - 1;
  std::vector<Step> steps;
  for (size_t i = 0; i <= last; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(std::max<size_t>(last, 1));
    const Vec2 before = points[i > 0 ? i - 1 : 0], after = points[std::min(i + 1, last)];
    const Vec2 way = after - before;
    const Vec2 across = Vec2{-way.y, way.x} * (1 / std::max(Length(way), 1e-4f));
    steps.push_back({points[i], across * (0.5f * width * Pressure(part)), part});
  }
  return steps;
}

// Returns the trace that a hair of the brush leaves, as a closed shape. It ends in a point after
// this part of the way, where the hair runs dry. `side` is where the hair is in the brush, from -1
// to 1, and `thickness` its part of the brush's width.
Polyline TraceOf(const std::vector<Step>& steps, float side, float thickness, float wetPart) {
  constexpr float pointLength = 0.15f;  // as a part of the way
  std::vector<Vec2> left, right;
  for (const Step& step : steps) {
    if (step.part > wetPart) break;
    const float wetness = std::min(1.0f, (wetPart - step.part) / pointLength);
    const Vec2 middle = step.place + step.aside * side;
    const Vec2 half = step.aside * (thickness * wetness);
    left.push_back(middle + half);
    right.push_back(middle - half);
  }
  left.insert(left.end(), right.rbegin(), right.rend());
  return {left, /*isClosed=*/true};
}

}  // namespace

// Returns the traces that the hairs of a wide brush leave along a line. `gap` is the way from one
// hair to the next, and the dryness, from 0 to 1, says how early most of them run dry.
std::vector<Polyline> DryStroke(const Polyline& line, float width, float gap, float dryness) {
  if (line.points.size() < 2) return {};
  const std::vector<Step> steps = StepsAlong(line, width, /*distance=*/2 * gap);
  const int hairs = std::max(3, static_cast<int>(width / gap));
  const int seed = static_cast<int>(line.points.size()) + 7 * hairs;  // lines differ in streaks
  std::vector<Polyline> traces;
  for (int hair = 0; hair < hairs; ++hair) {
    // From -1 on one side of the brush to 1 on the other.
    const float side = (2 * static_cast<float>(hair) + 1) / static_cast<float>(hairs) - 1;
    const float chance = 0.5f + 0.6f * Noise(static_cast<float>(hair) / 1.5f, 0, seed);
    constexpr float overlap = 1.25f;  // so that no paper is seen between wet hairs
    const float thickness = overlap / static_cast<float>(hairs);
    // Without luck, a hair of a dry brush is dry from the beginning. With luck, it is wet until the
    // end.
    constexpr float longest = 1.15f;
    const float wetPart = longest * (1 - dryness * chance);
    traces.push_back(TraceOf(steps, side, thickness, wetPart));
  }
  return traces;
}
