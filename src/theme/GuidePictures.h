#pragma once

class Brush;

// For the tutorial:
void PaintSpotlight(Brush& brush);           // a dark layer, but one button stays bright
void PaintFinger(Brush& brush);              // a hand that points to the upper left
void PaintGather(Brush& brush, float part);  // a ring of rays; `part` is from 0 (wide) to 1
