#pragma once

class Brush;

// Paints a dark layer with a round hole in its middle, through which the tutorial shows a button.
// The radius of the hole is 0.4 of the picture's width.
void PaintSpotlight(Brush& brush);
// Paints a ring of rays that closes in on the button that the tutorial explains. `part` grows from
// 0 to 1 while the ring gets smaller.
void PaintGather(Brush& brush, float part);
// Paints a hand that points up to the left, to the button that the player should tap.
void PaintFinger(Brush& brush);
