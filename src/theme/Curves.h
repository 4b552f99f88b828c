#pragma once

#include <array>

#include "theme/Brush.h"

// Curved strokes, such as branches and blades of grass.

// A straight piece of a curved line.
class Piece {
 public:
  Piece() = default;
  Piece(Vec2 from, Vec2 to) : from(from), way(to - from) {
    perSquaredLength = 1 / std::max(way.x * way.x + way.y * way.y, 1e-6f);
  }
  // Returns how far along the piece its nearest point is, from 0 to 1.
  float Nearest(Vec2 point) const {
    const Vec2 here = point - from;
    return std::clamp((here.x * way.x + here.y * way.y) * perSquaredLength, 0.0f, 1.0f);
  }
  float SquaredDistance(Vec2 point, float along) const {
    const Vec2 away = point - from - way * along;
    return away.x * away.x + away.y * away.y;
  }

 private:
  Vec2 from, way;
  float perSquaredLength = 0;
};

// A curved stroke, like one of a brush. It begins and ends with different widths.
struct Curve {
  Vec2 from, over, to;  // it bends towards `over`, but doesn't reach it
  float startWidth, endWidth;

  Vec2 At(float part) const {
    const float rest = 1 - part;
    return from * (rest * rest) + over * (2 * part * rest) + to * (part * part);
  }
  float WidthAt(float part) const { return startWidth + (endWidth - startWidth) * part; }
};

// A curved stroke with round ends, made of straight pieces, as a function: how far a point is from
// its edge, negative inside.
inline auto Stroke(const Curve& curve) {
  constexpr int count = 10;
  std::array<Piece, count> pieces;
  for (int i = 0; i < count; ++i)
    pieces[i] = {curve.At(static_cast<float>(i) / count), curve.At((i + 1.0f) / count)};
  return DistanceToEdge([=](float x, float y) {
    float squaredDistance = 1e9f;
    float nearest = 0;  // the curve's nearest point: 0 is its beginning, 1 its end
    for (int i = 0; i < count; ++i) {
      const float along = pieces[i].Nearest({x, y});
      const float squared = pieces[i].SquaredDistance({x, y}, along);
      if (squared >= squaredDistance) continue;
      squaredDistance = squared;
      nearest = (static_cast<float>(i) + along) / count;
    }
    return std::sqrt(squaredDistance) - curve.WidthAt(nearest) / 2;
  });
}

// Returns the smallest rectangle that holds all points, and `margin` around them.
inline Rect Around(const std::vector<Vec2>& points, float margin) {
  Vec2 least = points[0], most = points[0];
  for (const Vec2 point : points) {
    least = {std::min(least.x, point.x), std::min(least.y, point.y)};
    most = {std::max(most.x, point.x), std::max(most.y, point.y)};
  }
  return {least - Vec2{margin, margin}, most - least + Vec2{2 * margin, 2 * margin}};
}
