#pragma once

#include <array>
#include <span>

#include "theme/Brush.h"

// Shapes with curved edges, such as trees, rocks and roofs.

// Returns a closed line that runs smoothly through some corners. Each side becomes four pieces.
inline std::vector<Vec2> SmoothLoop(std::span<const Vec2> corners) {
  constexpr int pieces = 4;
  const size_t count = corners.size();
  std::vector<Vec2> loop;
  for (size_t i = 0; i < count; ++i) {
    const Vec2 before = corners[(i + count - 1) % count], from = corners[i];
    const Vec2 to = corners[(i + 1) % count], after = corners[(i + 2) % count];
    for (int piece = 0; piece < pieces; ++piece) {
      const float part = static_cast<float>(piece) / pieces, rest = 1 - part;
      const Vec2 bend = (from * 2 - before - to) * rest + (to * 2 - from - after) * part;
      loop.push_back(from * rest + to * part + bend * (part * rest * 0.5f));
    }
  }
  return loop;
}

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
  // Tells whether a line from the point to the right crosses the piece.
  bool IsRightOf(Vec2 point) const {
    const float toY = from.y + way.y;
    if ((from.y > point.y) == (toY > point.y)) return false;
    return point.x < from.x + way.x * (point.y - from.y) / way.y;
  }

 private:
  Vec2 from, way;
  float perSquaredLength = 0;
};

// A closed shape with straight edges between these corners.
inline auto Polygon(std::span<const Vec2> corners) {
  std::vector<Piece> edge;
  for (size_t i = 0; i < corners.size(); ++i)
    edge.emplace_back(corners[i], corners[(i + 1) % corners.size()]);
  return TrueDistance([edge = std::move(edge)](float x, float y) {
    float nearest = 1e9f;
    // A line from a point inside to the right crosses the edge an odd number of times.
    bool isInside = false;
    for (const Piece& piece : edge) {
      nearest = std::min(nearest, piece.SquaredDistance({x, y}, piece.Nearest({x, y})));
      isInside ^= piece.IsRightOf({x, y});
    }
    return isInside ? -std::sqrt(nearest) : std::sqrt(nearest);
  });
}

// A closed shape whose edge runs smoothly through all of these corners.
inline auto Blob(std::span<const Vec2> corners) {
  return Polygon(SmoothLoop(corners));
}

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

inline auto Stroke(const Curve& curve) {
  constexpr int count = 10;
  std::array<Piece, count> pieces;
  for (int i = 0; i < count; ++i)
    pieces[i] = {curve.At(static_cast<float>(i) / count), curve.At((i + 1.0f) / count)};
  return TrueDistance([=](float x, float y) {
    float nearest = 1e9f, part = 0;
    for (int i = 0; i < count; ++i) {
      const float along = pieces[i].Nearest({x, y});
      const float squared = pieces[i].SquaredDistance({x, y}, along);
      if (squared >= nearest) continue;
      nearest = squared;
      part = (static_cast<float>(i) + along) / count;
    }
    return std::sqrt(nearest) - curve.WidthAt(part) / 2;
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

// Paints a thing in measures of its own. For example, the places and widths in a sketch of a tree
// are parts of that tree, wherever it is on the page and however large.
class Sketch {
 public:
  // `unit` is how long 1 is on the page.
  Sketch(Brush& brush, Vec2 origin, float unit, bool isMirrored = false)
      : brush(brush), origin(origin), unit(unit), toRight(isMirrored ? -unit : unit) {}

  Vec2 At(Vec2 place) const { return origin + Vec2{place.x * toRight, place.y * unit}; }
  // Fills a shape whose edge runs smoothly through some corners. `paint` is a colour, or a function
  // that returns the colour of a point on the page.
  void Fill(std::vector<Vec2> corners, const auto& paint, float softness = 0) const {
    for (Vec2& corner : corners) corner = At(corner);
    const float soft = softness * unit;
    brush.FillWithin(Around(corners, soft + 2), Blob(corners), paint, soft);
  }
  // Fills a shape with straight edges, such as a wall.
  void FillFlat(std::vector<Vec2> corners, const auto& paint) const {
    for (Vec2& corner : corners) corner = At(corner);
    brush.FillWithin(Around(corners, 2), Polygon(corners), paint);
  }
  void Draw(const Curve& curve, const auto& paint) const {
    const Curve onPage{At(curve.from), At(curve.over), At(curve.to), curve.startWidth * unit,
                       curve.endWidth * unit};
    const float margin = std::max(onPage.startWidth, onPage.endWidth) + 1;
    brush.FillWithin(Around({onPage.from, onPage.over, onPage.to}, margin), Stroke(onPage), paint);
  }
  void Dot(Vec2 place, float radius, Color color) const {
    const float reach = radius * unit;
    brush.FillWithin(Around({At(place)}, reach + 1), Disc(At(place), reach), color);
  }

 private:
  Brush& brush;
  Vec2 origin;
  float unit, toRight;
};
