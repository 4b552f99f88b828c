#pragma once

class Brush;

// Paints a dark layer with a round hole, through which the tutorial shows a button.
void PaintSpotlight(Brush& brush);
// Paints a ring of rays around a button. It shrinks while `part` grows to 1.
void PaintGather(Brush& brush, float part);
// Paints a hand that points up to the left, to the button to tap.
void PaintFinger(Brush& brush);
