#pragma once

#include <array>

#include "theme/Brush.h"

// Curved strokes, such as branches and blades of grass.

// A curved stroke, like one of a brush. It begins and ends with different widths.
struct Curve {
  Vec2 from, over, to;  // it bends towards `over`, but doesn't reach it
  float startWidth, endWidth;

  // Returns a point of the curve: 0 is its beginning, 1 its end.
  Vec2 At(float part) const {
    const float toEnd = 1 - part;
    return from * (toEnd * toEnd) + over * (2 * part * toEnd) + to * (part * part);
  }
  float WidthAt(float part) const { return Between(startWidth, endWidth, part); }
};

// Returns a curved stroke as a shape: a function that says how far a point is from the edge, as a
// negative number for points inside. For this, the stroke is divided into short straight lines, of
// which the nearest one counts.
inline auto Stroke(const Curve& curve) {
  constexpr int lines = 8;
  std::array<PointWithWidth, lines + 1> points;
  for (int i = 0; i <= lines; ++i) {
    const float part = static_cast<float>(i) / lines;  // of the curve
    points[i] = {curve.At(part), curve.WidthAt(part)};
  }
  return ShapeByDistance([=](float x, float y) {
    float nearest = DistanceToTaperedLine({x, y}, points[0], points[1]);
    for (int i = 1; i < lines; ++i)
      nearest = std::min(nearest, DistanceToTaperedLine({x, y}, points[i], points[i + 1]));
    return nearest;
  });
}

// Returns the smallest rectangle that holds all points, and `margin` around them. Without any
// points, it is empty.
inline Rect Around(const std::vector<Vec2>& points, float margin) {
  if (points.empty()) return {};
  Vec2 topLeft = points[0], bottomRight = points[0];
  for (const Vec2 point : points) {
    topLeft = {std::min(topLeft.x, point.x), std::min(topLeft.y, point.y)};
    bottomRight = {std::max(bottomRight.x, point.x), std::max(bottomRight.y, point.y)};
  }
  const Vec2 margins{margin, margin};  // to the left and above, and the same on the other sides
  return {topLeft - margins, bottomRight - topLeft + margins * 2};
}
