#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// Large things that stand in a landscape. `foot` is where they stand.
void PaintLandmark(Brush& brush, std::string_view drawing, Vec2 foot, float height);
void PaintCrookedPine(Brush& brush, Vec2 foot, float height, bool reachesRight = false);
