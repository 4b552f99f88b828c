#pragma once

#include <string_view>
#include <vector>

#include "engine/Geometry.h"

// A line of points, and whether it ends where it began.
struct Polyline {
  std::vector<Vec2> points;
  bool isClosed = false;
};

// Reads the attribute `d` of an SVG path. Its curves become lines with many short sides.
std::vector<Polyline> ReadPath(std::string_view data);
