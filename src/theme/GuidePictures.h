#pragma once

class Brush;

// Paints a dark layer with a round hole. In the tutorial, only the button in this hole stays
// bright.
void PaintSpotlight(Brush& brush);
// Paints a ring of rays, which draws the player's attention to a button. `part` is from 0 (a wide
// ring) to 1 (a narrow one).
void PaintGather(Brush& brush, float part);
// Paints a hand that points to the upper left.
void PaintFinger(Brush& brush);
