#pragma once

#include "engine/Color.h"

class Brush;

// What stands below each fighter: his name and his bars.

void PaintPlate(Brush& brush, Color strip);
void PaintGroove(Brush& brush);
void PaintSlimBar(Brush& brush, Color color);
