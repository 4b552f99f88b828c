#pragma once

#include "engine/Geometry.h"

class Brush;

// Large dark things that stand in a landscape. `foot` is where they stand.
void PaintDeadPine(Brush& brush, Vec2 foot, float height);
void PaintCrookedPine(Brush& brush, Vec2 foot, float height, bool reachesRight = false);
void PaintOldGate(Brush& brush, Vec2 foot, float height);     // with three roofs
void PaintStele(Brush& brush, Vec2 foot, float height);       // an inscription on a stone tortoise
void PaintGiantSword(Brush& brush, Vec2 foot, float height);  // stuck in the ground
void PaintTower(Brush& brush, Vec2 foot, float height, int storeys);  // eight-sided, from above
