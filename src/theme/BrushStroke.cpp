#include "theme/BrushStroke.h"

#include <algorithm>
#include <array>

// Prepares the stroke of a brush along a line. It always gets thinner at sharp corners. An even
// stroke has the same width everywhere else. Otherwise, an open line also gets thinner towards its
// ends, and a closed one gets thicker at its lower right, where the shape within it is in the
// shadow.
BrushStroke::BrushStroke(const Polyline& line, float width, bool isEven) : isClosed(line.isClosed) {
  TakePoints(line.points);
  isClockwise = SignedArea(points) > 0;  // then the inside of a closed line is on its right
  FindNormals();
  for (size_t i = 0; i < points.size(); ++i) {
    float pressure = PressureAtCorner(i);  // usually 1
    if (!isEven) pressure *= isClosed ? PressureOnContour(i) : PressureBetweenEnds(i);
    halfWidths.push_back(width / 2 * pressure);
  }
}

// Replaces each value by the average of five: itself, the two before it, and the two after it. Near
// the ends, where some of these are missing, the first or the last value takes their place.
static std::vector<float> Smoothed(const std::vector<float>& values) {
  const int last = static_cast<int>(values.size()) - 1;
  std::vector<float> averages;
  for (int i = 0; i <= last; ++i) {
    float sum = 0;
    for (int near = i - 2; near <= i + 2; ++near) sum += values[std::clamp(near, 0, last)];
    averages.push_back(sum / 5);
  }
  return averages;
}

// Makes the contour of a shape thinner where something is painted already on its outer side. So the
// outline of a whole figure is stronger than the lines within it.
void BrushStroke::ThinWherePainted(const Brush& brush) {
  std::vector<float> factors;  // of the width at each point
  for (size_t i = 0; i < points.size(); ++i) {
    constexpr float distance = 1.5f;  // from the stroke's edge, in pixels
    const Vec2 beside = points[i] + Outward(i) * (halfWidths[i] + distance);
    factors.push_back(brush.IsPainted(beside) ? 0.66f : 1);
  }
  factors = Smoothed(factors);  // so that the width doesn't change suddenly
  for (size_t i = 0; i < points.size(); ++i) halfWidths[i] *= factors[i];
}

// Adds what the stroke covers to a mask: a four-sided piece between each point and the next.
void BrushStroke::AddTo(Mask& mask) const {
  if (points.size() < 2) return;
  const size_t pieces = isClosed ? points.size() : points.size() - 1;
  for (size_t i = 0; i < pieces; ++i) {
    const size_t next = After(i);
    std::array corners{LeftEdge(i), LeftEdge(next), RightEdge(next), RightEdge(i)};
    // The corners of all pieces must run clockwise, because pieces that run in different directions
    // cancel each other where they overlap. They only run the other way in a sharp bend, where the
    // left and the right edge of the stroke cross.
    const bool edgesCross = SignedArea(corners) < 0;
    if (edgesCross) std::ranges::reverse(corners);
    mask.AddLoop(corners);
  }
}

// Takes over the points of a line, but leaves out those that are very close to the one before: the
// direction from one to the other wouldn't be clear.
void BrushStroke::TakePoints(const std::vector<Vec2>& all) {
  constexpr float leastDistance = 0.3f;  // pixels
  const auto areApart = [](Vec2 a, Vec2 b) { return Length(a - b) > leastDistance; };
  for (const Vec2 point : all)
    if (points.empty() || areApart(point, points.back())) points.push_back(point);
  // A closed line may end with its first point again.
  const bool endsAtFirst = points.size() > 1 && !areApart(points.front(), points.back());
  if (isClosed && endsAtFirst) points.pop_back();
  if (points.size() == 1) points.clear();  // A single point has no direction, and so no stroke.
}

// Finds the direction to the right of the line at each point, with the length 1. It is at a right
// angle to the way from the point before to the next one. At the ends of an open line, Before() and
// After() return the end itself.
void BrushStroke::FindNormals() {
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec2 way = points[After(i)] - points[Before(i)];
    const Vec2 right{-way.y, way.x};                    // since y grows downwards
    const float length = std::max(Length(way), 1e-4f);  // never 0, to divide by it
    normals.push_back(right * (1 / length));
  }
}

// The contour of a shape is thicker at the lower right, where the shape is in the shadow, and
// thinner at the upper left.
float BrushStroke::PressureOnContour(size_t i) const {
  const Vec2 outward = Outward(i);
  const float inShadow =
      0.7f * (outward.x + outward.y);  // -1 at the upper left, 1 at the other end
  return 1 + 0.5f * inShadow;
}

// Returns how hard the brush is pressed at a point: usually 1, but less at a sharp corner, down to
// 0.25 where the line turns back. So the tips of hair and leaves are thin.
float BrushStroke::PressureAtCorner(size_t i) const {
  const bool isEnd = Before(i) == i || After(i) == i;  // of an open line
  if (isEnd) return 1;
  const Vec2 before = points[i] - points[Before(i)], after = points[After(i)] - points[i];
  const float bothLengths = std::max(Length(before) * Length(after), 1e-4f);  // never 0
  // 1 if the line goes straight on, 0 at a right angle, and -1 if it turns back.
  const float straightness = (before.x * after.x + before.y * after.y) / bothLengths;
  const bool isSharpCorner = straightness < 0;
  constexpr float leastPressure = 0.25f;
  return isSharpCorner ? std::max(1 + straightness, leastPressure) : 1;
}

// An open line gets thinner towards both ends.
float BrushStroke::PressureBetweenEnds(size_t i) const {
  constexpr float atEnd = 0.2f, thinPart = 0.25f;  // of the line, at each end
  const float part = static_cast<float>(i) / static_cast<float>(points.size() - 1);
  const float fromEnd = std::min(part, 1 - part);  // from the nearer one
  return std::min(1.0f, atEnd + (1 - atEnd) * fromEnd / thinPart);
}
