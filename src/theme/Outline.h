#pragma once

#include <cmath>
#include <span>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

inline float Length(Vec2 way) {
  return std::sqrt(way.x * way.x + way.y * way.y);
}

// A line of points, and whether it ends where it began.
struct Polyline {
  std::vector<Vec2> points;
  bool isClosed = false;
};

// Returns the area within a loop: above 0 if it runs clockwise, because y grows downwards, and
// below 0 if it runs the other way.
float SignedArea(std::span<const Vec2> loop);

// Returns an oval as a closed line with many short sides.
Polyline OvalAround(Vec2 middle, Vec2 radius);

// Returns points on a line, from its beginning to its end, with this distance between them. Only
// the last gap is longer, because it includes the rest.
std::vector<Vec2> PointsAlong(const Polyline& line, float distance);

// Reads the attribute `d` of an SVG path. Its curves become lines with many short sides.
std::vector<Polyline> ReadPath(std::string_view data);
