#pragma once

class Brush;

// Darkness with a round hole in its middle, through which the tutorial shows a button. The radius
// of the hole is 0.4 of the picture's width.
void PaintSpotlight(Brush& brush);
// Strokes that close in on a button of which the tutorial speaks. `part` runs from 0 to 1.
void PaintGather(Brush& brush, float part);
// A hand that points up to the left.
void PaintFinger(Brush& brush);
