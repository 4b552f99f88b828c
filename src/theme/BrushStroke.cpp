#include "theme/BrushStroke.h"

#include <algorithm>
#include <array>
#include <cmath>

// Finds out how wide the stroke is at each point: the harder the brush is pressed, the wider. An
// even stroke has the same width everywhere but at corners.
BrushStroke::BrushStroke(const Polyline& line, float width, bool isEven) : isClosed(line.isClosed) {
  TakePoints(line.points);
  if (points.size() < 2) return;
  FindSides();
  for (size_t i = 0; i < points.size(); ++i) {
    float pressure = PressureAtCorner(i);
    if (!isEven) pressure *= isClosed ? PressureOnContour(i) : PressureBetweenEnds(i);
    halves.push_back(width / 2 * pressure);
  }
}

// Makes the contour of a shape thinner where it lies on something else, and not on an empty
// ground. So the outline of a whole figure is stronger than the lines within it.
void BrushStroke::ThinInside(const Brush& brush) {
  constexpr float thin = 0.66f;
  std::vector<float> parts;  // of the width at each point
  for (size_t i = 0; i < halves.size(); ++i) {
    constexpr float gap = 1.5f;  // from the stroke's edge, in pixels
    const Vec2 beside = points[i] + Outward(i) * (halves[i] + gap);
    parts.push_back(brush.IsPainted(beside) ? thin : 1);
  }
  // The average of some neighbours changes slowly along the line.
  constexpr int reach = 2;
  const int last = static_cast<int>(parts.size()) - 1;
  for (int i = 0; i <= last; ++i) {
    float sum = 0;
    for (int near = i - reach; near <= i + reach; ++near) sum += parts[std::clamp(near, 0, last)];
    halves[i] *= sum / (2 * reach + 1);
  }
}

// Adds what the stroke covers to a mask: a four-sided piece between each point and the next.
void BrushStroke::AddTo(Mask& mask) const {
  const size_t lines = isClosed ? points.size() : points.size() - 1;
  for (size_t i = 0; i < lines && points.size() > 1; ++i) {
    const size_t next = (i + 1) % points.size();
    std::array corners{Edge(i, 1), Edge(next, 1), Edge(next, -1), Edge(i, -1)};
    // In a sharp bend, a piece is turned over. Pieces that run in different directions would cancel
    // each other where they overlap.
    if (SignedArea(corners) < 0) std::ranges::reverse(corners);
    mask.AddLoop(corners);
  }
}

// Leaves out points that are so close to the one before that they have no clear direction.
void BrushStroke::TakePoints(const std::vector<Vec2>& all) {
  constexpr float leastDistance = 0.3f;  // pixels
  const auto areApart = [](Vec2 a, Vec2 b) { return Length(a - b) > leastDistance; };
  for (const Vec2 point : all)
    if (points.empty() || areApart(point, points.back())) points.push_back(point);
  const bool endsAtStart =
      isClosed && points.size() > 2 && !areApart(points.front(), points.back());
  if (endsAtStart) points.pop_back();
}

// Finds the direction across the line at each point, with the length 1. It is at a right angle to
// the way from the point before to the next one.
void BrushStroke::FindSides() {
  const size_t first = 0, last = points.size() - 1;
  const size_t beforeFirst = isClosed ? last : first, afterLast = isClosed ? first : last;
  for (size_t i = first; i <= last; ++i) {
    const Vec2 before = points[i == first ? beforeFirst : i - 1];
    const Vec2 after = points[i == last ? afterLast : i + 1];
    const Vec2 way = after - before;
    const float length = std::max(Length(way), 1e-4f);  // never 0
    sides.push_back({-way.y / length, way.x / length});
  }
  isReversed = SignedArea(points) > 0;  // then the sides point into the shape
}

// The contour of a shape is thicker at the lower right, where the shape is in the shadow, and
// thinner at the upper left.
float BrushStroke::PressureOnContour(size_t i) const {
  const Vec2 outward = Outward(i);
  const float inShadow =
      0.7f * (outward.x + outward.y);  // -1 at the upper left, 1 at the other end
  return 1 + 0.5f * inShadow;
}

// Where the line turns back, the brush is lifted, so that the tips of hair and leaves are sharp.
float BrushStroke::PressureAtCorner(size_t i) const {
  const size_t count = points.size();
  const bool isEnd = !isClosed && (i == 0 || i + 1 == count);
  if (isEnd) return 1;
  const Vec2 before = points[i] - points[(i + count - 1) % count];
  const Vec2 after = points[(i + 1) % count] - points[i];
  const float lengths = std::max(Length(before) * Length(after), 1e-4f);
  // 1 if the line goes straight on, 0 at a right angle, and -1 if it turns back.
  const float straightness = (before.x * after.x + before.y * after.y) / lengths;
  constexpr float least = 0.25f;
  return std::clamp(1 + straightness, least, 1.0f);
}

// An open line gets thinner towards both ends.
float BrushStroke::PressureBetweenEnds(size_t i) const {
  constexpr float atEnd = 0.2f, thinPart = 0.25f;  // of the line, at each end
  const float part = static_cast<float>(i) / static_cast<float>(points.size() - 1);
  const float fromEnd = std::min(part, 1 - part);  // from the nearer one
  return std::min(1.0f, atEnd + (1 - atEnd) * fromEnd / thinPart);
}
