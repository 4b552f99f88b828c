#pragma once

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// What lies or grows on the ground of a landscape. Each `seed` gives another shape.
void PaintDryStroke(Brush& brush, Vec2 middle, Vec2 half, Color color, int seed);
void PaintTuft(Brush& brush, Vec2 root, float height, Color color, int seed);
void PaintBoulder(Brush& brush, Vec2 middle, float half, Color earth, int seed);
