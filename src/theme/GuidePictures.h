#pragma once

class Brush;

// For the tutorial:
void PaintSpotlight(Brush& brush);  // a dark layer, but one button stays bright
void PaintFinger(Brush& brush);     // a hand that points to the upper left
// Paints a ring of rays, which draws the player's attention to a button. `part` is from 0 (a wide
// ring) to 1 (a narrow one).
void PaintGather(Brush& brush, float part);
