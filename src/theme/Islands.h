#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// Islands that float in the air, seen from slightly above.
void PaintIsland(Brush& brush, std::string_view number);  // broad, for the halls of a palace
void PaintCrag(Brush& brush);                             // narrow, with room for one building
void PaintIsle(Brush& brush, Vec2 middle, float half, int seed);  // small and far away
