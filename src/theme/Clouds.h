#pragma once

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// A cloud as in old prints: round paper billows with an ink edge, which fade downwards. `half` is
// half of its size.
void PaintPaperCloud(Brush& brush, Vec2 middle, Vec2 half, int seed);
