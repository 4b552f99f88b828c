#include "theme/Coats.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

#include "theme/Curves.h"

namespace {

// Returns random numbers between two others. They are the same for each drawing of a picture, so
// that an animal doesn't change its coat.
class Dice {
 public:
  explicit Dice(int seed) : engine(seed) {}
  float Between(float least, float most) {
    return std::uniform_real_distribution(least, most)(engine);
  }

 private:
  std::minstd_rand engine;
};

Vec2 DirectionOf(Vec2 way) {  // with the length 1
  return way * (1 / std::max(Length(way), 1e-3f));
}

// Continues an edge with a curve to the point `to`, which is bent towards `over`.
void AddCurve(std::vector<Vec2>& edge, Vec2 over, Vec2 to) {
  constexpr int pieces = 4;
  const Curve side{edge.back(), over, to, /*startWidth=*/0, /*endWidth=*/0};
  for (int i = 1; i <= pieces; ++i) edge.push_back(side.At(static_cast<float>(i) / pieces));
}

// Continues the edge of a shape around a tuft of hair. The foot of the tuft lies on the edge, from
// the edge's last point to the point `to`. `outwards` is the direction away from the shape, and
// `toTip` leads from the middle of the foot to the tip.
void AddTuft(std::vector<Vec2>& edge, Vec2 to, Vec2 outwards, Vec2 toTip) {
  const Vec2 from = edge.back(), tip = (from + to) * 0.5f + toTip;
  const Vec2 upright = outwards * (Length(toTip) / 2);  // as it begins, before it bends to its tip
  AddCurve(edge, /*over=*/from + upright, tip);
  AddCurve(edge, /*over=*/to + upright, to);
}

// Returns whether a hair grows out of a shape, and doesn't lie on it or along its edge.
bool GrowsOut(Vec2 hairDirection, Vec2 outwards) {
  // 1 if it grows straight out, 0 along the edge, and less than 0 if it grows over the shape.
  const float steepness = hairDirection.x * outwards.x + hairDirection.y * outwards.y;
  return steepness >= 0.1f;
}

// Returns the curved side of half an oval. It runs from `middle + side` over `middle + top` to
// `middle - side`.
std::vector<Vec2> HalfOval(Vec2 middle, Vec2 side, Vec2 top) {
  constexpr int pieces = 6;
  std::vector<Vec2> points;
  for (int i = 0; i <= pieces; ++i) {
    const float angle = std::numbers::pi_v<float> * static_cast<float>(i) / pieces;
    points.push_back(middle + side * std::cos(angle) + top * std::sin(angle));
  }
  return points;
}

// Returns the visible edge of one scale of a fish. It is a crescent between two half ovals, of
// which the outer one is longer. The scale grows from the point `root`. `direction` has the
// length 1.
Polyline EdgeOfScale(Vec2 root, Vec2 direction, float width) {
  const float length = 0.72f * width;
  const float thickness = 0.14f * width;  // of the crescent, where it is thickest
  const Vec2 aside{-direction.y, direction.x};
  const Vec2 side = aside * (width / 2);
  std::vector<Vec2> edge = HalfOval(root, side, direction * length);
  const std::vector<Vec2> inner = HalfOval(root, side, direction * (length - thickness));
  edge.insert(edge.end(), inner.rbegin(), inner.rend());
  return {edge, /*isClosed=*/true};
}

// Returns a hair as a narrow leaf, which is widest in the middle. `way` leads from its root to its
// tip.
Polyline Hair(Vec2 root, Vec2 way) {
  const Vec2 middle = root + way * 0.5f, half = Vec2{-way.y, way.x} * 0.08f;  // of its width
  return {{root, middle + half, root + way, middle - half}, /*isClosed=*/true};
}

}  // namespace

Vec2 Fur::DirectionAt(Vec2 place) const {
  return DirectionOf(place - root);
}

// Returns the shape of an animal with tufts of hair at its edge. The edge is divided into short
// pieces. Where the hair grows out of the shape, a piece gets a tuft. The others stay as they are.
Polyline Fur::WithTufts(const Polyline& shape) const {
  if (shape.points.size() < 3) return shape;  // It has no area.
  const float widthOfTuft = 0.8f * hairLength;
  // Where the pieces begin and end. In a closed shape, the last stop is the first one again.
  const std::vector<Vec2> stops = PointsAlong(shape, /*distance=*/widthOfTuft);
  const bool isClockwise = SignedArea(shape.points) > 0;
  Dice dice(/*seed=*/5);
  Polyline tufted{{stops[0]}, shape.isClosed};
  for (size_t i = 1; i < stops.size(); ++i) {
    const Vec2 from = stops[i - 1], to = stops[i];
    const Vec2 along = DirectionOf(to - from), left{along.y, -along.x};
    const Vec2 outwards = isClockwise ? left : left * -1;  // away from the shape
    const Vec2 hairDirection = DirectionAt(from);
    if (GrowsOut(hairDirection, outwards)) {
      const float tuftLength = hairLength * dice.Between(0.5f, 1.3f);
      AddTuft(tufted.points, to, outwards, /*toTip=*/hairDirection * tuftLength);
    } else {
      tufted.points.push_back(to);
    }
  }
  return tufted;
}

// Returns hairs that fill a rectangle, as closed shapes. The rectangle is divided into squares, and
// in each, one hair begins at a random place.
std::vector<Polyline> Fur::Hairs(Rect region, int seed) const {
  std::vector<Polyline> hairs;
  Dice dice(seed);
  const float side = 1.5f * hairLength;  // of each square
  for (float top = region.min.y; top < region.Max().y; top += side)
    for (float left = region.min.x; left < region.Max().x; left += side) {
      const Vec2 root{left + dice.Between(0, side), top + dice.Between(0, side)};
      const float slant = dice.Between(-17, 17);  // degrees, so that hairs aren't parallel
      const Vec2 direction = Turned(DirectionAt(root), /*around=*/{}, slant);
      hairs.push_back(Hair(root, direction * (hairLength * dice.Between(0.6f, 1.3f))));
    }
  return hairs;
}

// Returns the edges of all scales whose roots are in a rectangle, as closed shapes. The scales lie
// in rings around a point, the `middle`, and their free ends point away from it. Each is `size`
// wide, and the rings are also `size` apart.
std::vector<Polyline> Scales::Edges(Rect region) const {
  std::vector<Polyline> edges;
  // No place in the rectangle is farther from the middle of the rings than this.
  const float farthest = Length(region.Center() - middle) + Length(region.size) / 2;
  for (int ring = 1; static_cast<float>(ring) * size < farthest; ++ring) {
    const float radius = static_cast<float>(ring) * size;
    const float length = 2 * std::numbers::pi_v<float> * radius;  // of the whole ring
    const float scales = std::round(length / size);  // a whole number, so that the ring has no gap
    // Every second ring is shifted by half a scale, like the bricks of a wall.
    const float shifted = ring % 2 == 0 ? 0 : 0.5f;
    for (float scale = 0; scale < scales; ++scale) {
      const float degrees = 360 * (scale + shifted) / scales;
      const Vec2 outwards = Turned({1, 0}, /*around=*/{}, degrees);
      const Vec2 root = middle + outwards * radius;
      if (region.Contains(root)) edges.push_back(EdgeOfScale(root, outwards, size));
    }
  }
  return edges;
}
