#include "theme/Coats.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "theme/Curves.h"

namespace {

Vec2 Shortened(Vec2 way) {  // to the length 1
  return way * (1 / std::max(Length(way), 1e-3f));
}

// Returns a number from 0 to 1 that looks random, but is always the same for these numbers.
float Chance(int first, int second) {
  uint32_t mixed = static_cast<uint32_t>(first) * 0x9e3779b1u + static_cast<uint32_t>(second);
  mixed = (mixed ^ (mixed >> 15)) * 0x85ebca6bu;
  mixed = (mixed ^ (mixed >> 13)) * 0xc2b2ae35u;
  return static_cast<float>((mixed ^ (mixed >> 16)) & 0xffff) / 0xffff;
}

// Adds the side of a tuft, which is bent towards `over`.
void AddBentLine(std::vector<Vec2>& points, Vec2 over, Vec2 to) {
  constexpr int pieces = 4;
  const Curve side{points.back(), over, to, /*startWidth=*/0, /*endWidth=*/0};
  for (int i = 1; i <= pieces; ++i) points.push_back(side.At(static_cast<float>(i) / pieces));
}

// Returns points on a line. The distances between them differ, but are about `distance`.
std::vector<Vec2> PointsAlong(const Polyline& line, float distance) {
  std::vector<Vec2> points;
  float toNext = 0;  // from the start of the current side
  const size_t sides = line.isClosed ? line.points.size() : line.points.size() - 1;
  for (size_t i = 0; i < sides; ++i) {
    const Vec2 from = line.points[i], way = line.points[(i + 1) % line.points.size()] - from;
    const float length = Length(way);
    while (toNext < length) {
      points.push_back(from + way * (toNext / length));
      constexpr float least = 0.6f, most = 1.4f;                        // times the distance
      const float chance = Chance(static_cast<int>(points.size()), 3);  // from 0 to 1
      toNext += distance * (least + (most - least) * chance);
    }
    toNext -= length;
  }
  points.push_back(line.isClosed ? line.points.front() : line.points.back());
  return points;
}

// Returns the edge of one scale, a crescent that is thickest at the free end. It is what lies
// between two half ovals, which begin and end at the same places but reach differently far. `grows`
// is the way to the free end, with the length 1.
Polyline EdgeOfScale(Vec2 middle, Vec2 grows, float size) {
  constexpr int pieces = 6;
  const Vec2 aside{-grows.y, grows.x};
  const float halfWidth = 0.52f * size;  // a little more than half, so that neighbours touch
  Polyline edge{{}, /*isClosed=*/true};
  // Adds a point of half an oval, which begins at one side of the scale and ends at the other.
  const auto add = [&](int piece, float length) {
    const float angle = std::numbers::pi_v<float> * static_cast<float>(piece) / pieces;
    edge.points.push_back(middle + aside * (halfWidth * std::cos(angle)) +
                          grows * (length * size * std::sin(angle)));
  };
  for (int i = 0; i <= pieces; ++i) add(i, /*length=*/0.72f);     // along the free end
  for (int i = pieces - 1; i > 0; --i) add(i, /*length=*/0.58f);  // and back, further inside
  return edge;
}

// Returns a hair as a narrow leaf, which is widest in the middle. `way` leads from its root to its
// tip.
Polyline Hair(Vec2 root, Vec2 way) {
  const Vec2 middle = root + way * 0.5f, half = Vec2{-way.y, way.x} * 0.08f;  // of its width
  return {{root, middle + half, root + way, middle - half}, /*isClosed=*/true};
}

}  // namespace

Vec2 Fur::DirectionAt(Vec2 place) const {
  return Shortened(place - root);
}

// Returns the shape with tufts at its edge, wherever the hair grows out of it. The edge is divided
// into short ways, and each becomes the foot of a tuft: the new edge leads from there to the tuft's
// tip and back.
Polyline Fur::WithTufts(const Polyline& shape) const {
  if (shape.points.size() < 3) return shape;
  // As parts of the hair's length: how wide and long a tuft is, and how far its sides are bent.
  constexpr float foot = 0.8f, shortest = 0.5f, longest = 1.3f, bow = 0.2f;
  const std::vector<Vec2> stops = PointsAlong(shape, foot * length);
  const bool isClockwise = SignedArea(shape.points) > 0;
  Polyline tufted{{stops[0]}, shape.isClosed};
  for (size_t i = 0; i + 1 < stops.size(); ++i) {  // from each stop to the next
    const Vec2 from = stops[i], to = stops[i + 1];
    const Vec2 along = Shortened(to - from);
    const Vec2 out = isClockwise ? Vec2{along.y, -along.x} : Vec2{-along.y, along.x};
    const Vec2 grows = DirectionAt(from);
    // 1 if the hair grows straight outwards, 0 if along the edge, and less if into the shape.
    const float steepness = grows.x * out.x + grows.y * out.y;
    constexpr float nearlyFlat = 0.1f;
    const bool liesOnShape = steepness < nearlyFlat;
    if (liesOnShape) {
      tufted.points.push_back(to);
      continue;
    }
    const float chance = Chance(static_cast<int>(i), 5);  // from 0 to 1
    const float reach = length * (shortest + (longest - shortest) * chance);
    const Vec2 tip = (from + to) * 0.5f + grows * reach;
    const Vec2 bend = out * (bow * reach);
    AddBentLine(tufted.points, (from + tip) * 0.5f + bend, tip);
    AddBentLine(tufted.points, (to + tip) * 0.5f + bend, to);
  }
  return tufted;
}

// Returns hairs that fill a rectangle, as closed shapes. They stand in rows and columns, but not
// exactly.
std::vector<Polyline> Fur::Hairs(Rect region, int seed) const {
  std::vector<Polyline> hairs;
  const float room = 1.5f * length;  // from one to the next
  const int columns = static_cast<int>(region.size.x / room) + 1;
  const int rows = static_cast<int>(region.size.y / room) + 1;
  for (int place = 0; place < rows * columns; ++place) {
    int use = 10 * seed;
    const auto between = [&](float least, float most) {  // returns another number each time
      return least + (most - least) * Chance(place, ++use);
    };
    const Vec2 cell{static_cast<float>(place % columns), static_cast<float>(place / columns)};
    const Vec2 inCell{between(0, 1), between(0, 1)};
    const Vec2 root = region.min + (cell + inCell) * room;
    const Vec2 grows = Turned(DirectionAt(root), /*around=*/{}, /*degrees=*/between(-17, 17));
    hairs.push_back(Hair(root, grows * (length * between(0.6f, 1.3f))));
  }
  return hairs;
}

// Returns the edges of all scales in a rectangle, as closed shapes. They lie in rings around the
// root, from which they grow away.
std::vector<Polyline> Scales::Edges(Rect region) const {
  std::vector<Polyline> edges;
  const float farthest = Length(region.Center() - root) + Length(region.size) / 2;
  for (int ring = 1; static_cast<float>(ring) * size < farthest; ++ring) {
    const float radius = static_cast<float>(ring) * size;
    const float scales = std::round(2 * std::numbers::pi_v<float> * static_cast<float>(ring));
    const float shift = ring % 2 == 0 ? 0 : 0.5f;  // like bricks in a wall
    for (float scale = shift; scale < scales; ++scale) {
      const Vec2 grows = Turned({1, 0}, /*around=*/{}, /*degrees=*/360 * scale / scales);
      const Vec2 place = root + grows * radius;
      if (region.Contains(place)) edges.push_back(EdgeOfScale(place, grows, size));
    }
  }
  return edges;
}
