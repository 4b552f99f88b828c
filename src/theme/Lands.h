#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// Parts of maps. Their lands are in assets/drawings/lands.
void PaintLand(Brush& brush, std::string_view name);  // from the file assets/lands/NAME.jpg
void PaintRoad(Brush& brush);  // a dotted line with a bend, from the left edge to the right one
Vec2 PointOfRoad(float length, float part);
void PaintMapEdge(Brush& brush);  // lies on a map, whose edges fade into the page
