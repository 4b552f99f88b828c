#include "theme/BrushStroke.h"

#include <algorithm>
#include <array>
#include <cmath>

// Prepares the stroke of a brush along a line: its points, the direction to the right of the line
// at each of them, and how wide the stroke is there. The harder the brush is pressed, the wider it
// is. An even stroke has the same width everywhere but at corners.
BrushStroke::BrushStroke(const Polyline& line, float width, bool isEven) : isClosed(line.isClosed) {
  TakePoints(line.points);
  isClockwise = SignedArea(points) > 0;  // then the inside of a contour is on its right
  FindWaysToRight();
  for (size_t i = 0; i < points.size(); ++i) {
    float pressure = PressureAtCorner(i);
    if (!isEven) pressure *= isClosed ? PressureOnContour(i) : PressureBetweenEnds(i);
    halfWidths.push_back(width / 2 * pressure);
  }
}

// Replaces each value by the average of itself, the two before it and the two after it. Where one
// of these is missing, the first or the last value is taken again.
static std::vector<float> Smoothed(const std::vector<float>& values) {
  constexpr int reach = 2;
  const int last = static_cast<int>(values.size()) - 1;
  std::vector<float> averages;
  for (int i = 0; i <= last; ++i) {
    float sum = 0;
    for (int near = i - reach; near <= i + reach; ++near) sum += values[std::clamp(near, 0, last)];
    averages.push_back(sum / (2 * reach + 1));
  }
  return averages;
}

// Makes the contour of a shape thinner where something is painted already on its outer side. So the
// outline of a whole figure is stronger than the lines within it.
void BrushStroke::ThinWherePainted(const Brush& brush) {
  std::vector<float> parts;  // which part of the width is left at each point
  for (size_t i = 0; i < points.size(); ++i) {
    constexpr float distance = 1.5f;  // from the stroke's edge, in pixels
    const Vec2 beside = points[i] + Outward(i) * (halfWidths[i] + distance);
    parts.push_back(brush.IsPainted(beside) ? 0.66f : 1);
  }
  parts = Smoothed(parts);  // so that the width doesn't change suddenly
  for (size_t i = 0; i < points.size(); ++i) halfWidths[i] *= parts[i];
}

// Adds what the stroke covers to a mask: a four-sided piece between each point and the next.
void BrushStroke::AddTo(Mask& mask) const {
  if (points.size() < 2) return;
  const size_t pieces = isClosed ? points.size() : points.size() - 1;
  for (size_t i = 0; i < pieces; ++i) {
    const size_t next = After(i);
    std::array corners{RightEdge(i), RightEdge(next), LeftEdge(next), LeftEdge(i)};
    // In a sharp bend, a piece is turned over. Pieces that run in different directions would cancel
    // each other where they overlap.
    if (SignedArea(corners) < 0) std::ranges::reverse(corners);
    mask.AddLoop(corners);
  }
}

// Takes the points of a line. Those that are very close to the one before are left out, because the
// direction between both isn't clear.
void BrushStroke::TakePoints(const std::vector<Vec2>& all) {
  constexpr float leastDistance = 0.3f;  // pixels
  const auto areApart = [](Vec2 a, Vec2 b) { return Length(a - b) > leastDistance; };
  for (const Vec2 point : all)
    if (points.empty() || areApart(point, points.back())) points.push_back(point);
  const bool repeatsFirst =
      isClosed && points.size() > 2 && !areApart(points.front(), points.back());
  if (repeatsFirst) points.pop_back();
  if (points.size() == 1) points.clear();  // there is no stroke
}

// Finds the direction to the right of the line at each point, with the length 1. It is at a right
// angle to the way from the point before to the next one.
void BrushStroke::FindWaysToRight() {
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec2 way = points[After(i)] - points[Before(i)];
    const Vec2 right{-way.y, way.x};                    // since y grows downwards
    const float length = std::max(Length(way), 1e-4f);  // never 0
    toRight.push_back(right * (1 / length));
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

// Returns how hard the brush is pressed at a point: usually 1, but less where the line nearly turns
// back. There the stroke gets thin, so that the tips of hair and leaves are sharp.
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
