#pragma once

class Brush;

// Darkness with a round hole in its middle, 0.4 of its side in radius.
void PaintSpotlight(Brush& brush);
// Strokes that gather around a place; the parts run from 0 to 1.
void PaintGather(Brush& brush, float part);
// A hand that points up to the left.
void PaintFinger(Brush& brush);
