#pragma once

class Brush;

// Darkness with a round hole in its middle, whose radius is 0.4 of the side.
void PaintSpotlight(Brush& brush);
// Strokes that close in on a place. `part` runs from 0 to 1.
void PaintGather(Brush& brush, float part);
// A hand that points up to the left.
void PaintFinger(Brush& brush);
