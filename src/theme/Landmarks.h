#pragma once

#include "engine/Geometry.h"

class Brush;

// Large dark things that stand in a landscape. `foot` is where they stand.
void PaintDeadPine(Brush& brush, Vec2 foot, float height);
void PaintOldGate(Brush& brush, Vec2 foot, float height);  // of a palace that has gone
void PaintStele(Brush& brush, Vec2 foot, float height);    // a tall stone with an inscription
