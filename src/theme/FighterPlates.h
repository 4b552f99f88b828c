#pragma once

#include "engine/Color.h"

class Brush;

// What stands below each fighter: his name and his bars.

void PaintPlate(Brush& brush, Color band);
void PaintThinGroove(Brush& brush);
void PaintThinBar(Brush& brush, Color color);
void PaintGroove(Brush& brush);
void PaintSlimBar(Brush& brush, Color color);
