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

// The ink of one hair at each step. Below 0 the hair is dry.
class HairInk {
 public:
  // `side` is where the hair is in the brush, from -1 to 1.
  HairInk(int hair, float side, float dryness, int seed)
      : hair(static_cast<float>(hair)), side(side), dryness(dryness), seed(seed) {}

  // Returns how much ink the hair has at a step, which is this part of the whole way. Below 0, it
  // is dry. It loses ink on the way, and more at both sides of the brush than in the middle.
  float At(size_t step, float part) const {
    const float way = static_cast<float>(step);
    // Neighbours dry together, but each also by itself.
    const float streak =
        0.5f * Noise(0.3f * hair, way / 34, seed) + 0.6f * Noise(hair, way / 24, seed + 1);
    const float lost = dryness * (0.4f + part * part + 0.4f * side * side);
    const float unevenness = 0.25f + 1.5f * dryness;  // a dry brush leaves more streaks
    return 1 - lost + streak * unevenness;
  }

 private:
  float hair, side, dryness;
  int seed;
};

// Adds the traces that one hair leaves, as closed shapes. `side` is where it is in the brush, from
// -1 to 1, and `thickness` its part of the brush's width.
void AddTraces(const std::vector<Step>& steps, const HairInk& hairInk, float side, float thickness,
               std::vector<Polyline>& traces) {
  std::vector<Vec2> left, right;  // the edges of the current trace
  const auto endTrace = [&] {
    left.insert(left.end(), right.rbegin(), right.rend());
    const bool isLongEnough = left.size() > 4;  // has more than two points on each side
    if (isLongEnough) traces.push_back({left, /*isClosed=*/true});
    left.clear();
    right.clear();
  };
  for (size_t i = 0; i < steps.size(); ++i) {
    const float ink = hairInk.At(i, steps[i].part);
    const bool isDry = ink < 0;
    if (isDry) {
      endTrace();
      continue;
    }
    constexpr float overlap = 1.25f;  // of wet hairs, so that no paper is seen between them
    const Vec2 middle = steps[i].place + steps[i].aside * side;
    const Vec2 half = steps[i].aside * (thickness * std::min(0.1f + 2 * ink, overlap));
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
  const std::vector<Step> steps = StepsAlong(line, width, /*distance=*/1.6f * gap);
  const int hairs = std::max(3, static_cast<int>(width / gap));
  const int seed = static_cast<int>(line.points.size()) + 7 * hairs;  // lines differ in streaks
  const float thickness = 1 / static_cast<float>(hairs);
  std::vector<Polyline> traces;
  for (int hair = 0; hair < hairs; ++hair) {
    // Where the middle of the hair is: from -1 on one side of the brush to 1 on the other.
    const float side = (2 * static_cast<float>(hair) + 1) * thickness - 1;
    AddTraces(steps, HairInk(hair, side, dryness, seed), side, thickness, traces);
  }
  return traces;
}
