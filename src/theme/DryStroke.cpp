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

// Returns places on the way of a brush, with equal distances between them.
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

// One hair of a brush.
struct BrushHair {
  int number;
  float side;       // where it is in the brush, from -1 to 1
  float thickness;  // as a part of the brush's width
  float dryness;    // of the brush, from 0 to 1
  int seed;

  // Returns how much ink the hair leaves at a step: 1 if it is wet, and less than 0 if it is dry.
  float InkAt(const Step& step) const {
    // The brush loses ink on its way, and holds less of it at both sides.
    const float lost = 0.4f + step.part * step.part + 0.4f * side * side;
    // By chance, some hairs have more ink for a while, and their neighbours, too.
    const float more = 1.6f * Noise(static_cast<float>(number) / 2, 3 * step.part, seed);
    return 1 - dryness * (lost - more);
  }
};

// Adds the traces that one hair leaves, as closed shapes.
void AddTraces(const std::vector<Step>& steps, const BrushHair& hair,
               std::vector<Polyline>& traces) {
  std::vector<Vec2> left, right;  // the edges of the current trace
  const auto endTrace = [&] {
    left.insert(left.end(), right.rbegin(), right.rend());
    const bool isLongEnough = left.size() > 4;  // has more than two points on each side
    if (isLongEnough) traces.push_back({left, /*isClosed=*/true});
    left.clear();
    right.clear();
  };
  for (const Step& step : steps) {
    const float ink = hair.InkAt(step);
    const bool isDry = ink < 0;
    if (isDry) {
      endTrace();
      continue;
    }
    // The trace gets thinner before it ends. Wet hairs overlap, so that no paper is seen between
    // them.
    constexpr float thinnest = 0.1f, wet = 1.25f;
    const Vec2 middle = step.place + step.aside * hair.side;
    const Vec2 half = step.aside * (hair.thickness * std::min(thinnest + 2 * ink, wet));
    left.push_back(middle + half);
    right.push_back(middle - half);
  }
  endTrace();
}

}  // namespace

// Returns the traces that the hairs of a wide brush leave along a line. `gap` is the way from one
// hair to the next, and the dryness, from 0 to 1, says how early the ink runs out.
std::vector<Polyline> DryStroke(const Polyline& line, float width, float gap, float dryness) {
  if (line.points.size() < 2) return {};
  const std::vector<Step> steps = StepsAlong(line, width, /*distance=*/2 * gap);
  const int hairs = std::max(3, static_cast<int>(width / gap));
  const int seed = static_cast<int>(line.points.size()) + 7 * hairs;  // lines differ in streaks
  const float thickness = 1 / static_cast<float>(hairs);
  std::vector<Polyline> traces;
  for (int hair = 0; hair < hairs; ++hair) {
    // Where the middle of the hair is: from -1 on one side of the brush to 1 on the other.
    const float side = (2 * static_cast<float>(hair) + 1) * thickness - 1;
    AddTraces(steps, {hair, side, thickness, dryness, seed}, traces);
  }
  return traces;
}
