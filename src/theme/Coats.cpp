#include "theme/Coats.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "theme/Brush.h"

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
  const Vec2 from = points.back();
  for (int i = 1; i <= pieces; ++i) {
    const float part = static_cast<float>(i) / pieces, rest = 1 - part;
    points.push_back(from * (rest * rest) + over * (2 * rest * part) + to * (part * part));
  }
}

// Returns points on a line, with different distances of about `distance` between them.
std::vector<Vec2> PointsAlong(const Polyline& line, float distance) {
  std::vector<Vec2> points;
  float left = 0;  // the way to the next point
  const size_t sides = line.isClosed ? line.points.size() : line.points.size() - 1;
  for (size_t i = 0; i < sides; ++i) {
    const Vec2 from = line.points[i], way = line.points[(i + 1) % line.points.size()] - from;
    const float length = Length(way);
    while (left < length) {
      points.push_back(from + way * (left / length));
      left += distance * (0.6f + 0.8f * Chance(static_cast<int>(points.size()), 3));
    }
    left -= length;
  }
  points.push_back(line.isClosed ? line.points.front() : line.points.back());
  return points;
}

bool RunsClockwise(const std::vector<Vec2>& loop) {
  float sum = 0;
  for (size_t i = 0; i < loop.size(); ++i) {
    const Vec2 from = loop[i], to = loop[(i + 1) % loop.size()];
    sum += from.x * to.y - to.x * from.y;
  }
  return sum > 0;
}

// Returns the edge of one scale, a crescent that is thickest at the free end.
Polyline EdgeOfScale(Vec2 middle, Vec2 grows, float size) {
  constexpr int pieces = 6;
  const Vec2 aside{-grows.y, grows.x};
  Polyline edge{{}, /*isClosed=*/true};
  const auto add = [&](int piece, float reach) {
    const float angle = std::numbers::pi_v<float> * static_cast<float>(piece) / pieces;
    edge.points.push_back(middle + aside * (0.52f * size * std::cos(angle)) +
                          grows * (reach * size * std::sin(angle)));
  };
  for (int i = 0; i <= pieces; ++i) add(i, 0.72f);
  for (int i = pieces - 1; i > 0; --i) add(i, 0.58f);
  return edge;
}

}  // namespace

Vec2 Fur::DirectionAt(Vec2 place) const {
  return Shortened(place - root);
}

Polyline Fur::WithTufts(const Polyline& shape) const {
  if (shape.points.size() < 3) return shape;
  const std::vector<Vec2> stops = PointsAlong(shape, 0.8f * length);
  const float outwards = RunsClockwise(shape.points) ? 1.0f : -1.0f;
  Polyline tufted{{stops[0]}, shape.isClosed};
  for (size_t i = 0; i + 1 < stops.size(); ++i) {
    const Vec2 from = stops[i], to = stops[i + 1];
    const Vec2 along = Shortened(to - from), out = Vec2{along.y, -along.x} * outwards;
    const Vec2 grows = DirectionAt(from);
    const float steepness = grows.x * out.x + grows.y * out.y;
    if (steepness < 0.12f) {  // the hair lies on the shape here
      tufted.points.push_back(to);
      continue;
    }
    const float reach = length * (0.5f + 0.8f * Chance(static_cast<int>(i), 5));
    const Vec2 tip = (from + to) * 0.5f + (grows * 0.85f + out * 0.15f) * reach;
    const Vec2 bend = out * (0.2f * reach);
    AddBentLine(tufted.points, (from + tip) * 0.5f + bend, tip);
    AddBentLine(tufted.points, (to + tip) * 0.5f + bend, to);
  }
  return tufted;
}

std::vector<Polyline> Fur::Hairs(Rect region, int seed) const {
  std::vector<Polyline> hairs;
  const float across = 0.62f * length, down = 0.5f * length;  // from one hair to the next
  const int columns = static_cast<int>(region.size.x / across) + 1;
  const int rows = static_cast<int>(region.size.y / down) + 1;
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      const int place = 131 * row + column;
      const auto chance = [&](int use) { return Chance(place, 10 * seed + use); };
      if (chance(0) < 0.3f) continue;
      const Vec2 start = region.min + Vec2{(static_cast<float>(column) + chance(1)) * across,
                                           (static_cast<float>(row) + chance(2)) * down};
      const Vec2 grows = Turned(DirectionAt(start), {}, 34 * (chance(3) - 0.5f));
      const Vec2 aside{-grows.y, grows.x};
      const Vec2 way = grows * (length * (0.6f + 0.7f * chance(4)));
      const Vec2 half = aside * (length * (0.025f + 0.03f * chance(5)));
      const Vec2 bend = aside * (length * 0.2f * (chance(6) - 0.5f));
      const Vec2 first = start + way * 0.3f + bend * 0.8f, second = start + way * 0.65f + bend;
      hairs.push_back({{start, first + half, second + half * 0.8f, start + way,
                        second - half * 0.8f, first - half},
                       /*isClosed=*/true});
    }
  return hairs;
}

std::vector<Polyline> Scales::Edges(Rect region) const {
  std::vector<Polyline> edges;
  const Vec2 center = region.Center() - root;
  const float half = Length(region.size) / 2, away = Length(center);
  const float first = std::max(1.0f, std::floor((away - half) / size));
  // Seen from the root, the region covers this angle on both sides of its middle.
  const float widest = away > half ? std::asin(half / away) : std::numbers::pi_v<float>;
  const float middleAngle = std::atan2(center.y, center.x);
  for (float ring = first; ring * size < away + half; ++ring) {
    const float radius = ring * size, step = size / radius;
    const float shift = static_cast<int>(ring) % 2 == 0 ? 0 : step / 2;
    for (float angle = shift - widest; angle < widest; angle += step) {
      const Vec2 grows{std::cos(middleAngle + angle), std::sin(middleAngle + angle)};
      const Vec2 place = root + grows * radius;
      if (region.Contains(place)) edges.push_back(EdgeOfScale(place, grows, size));
    }
  }
  return edges;
}
