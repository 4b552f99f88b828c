#pragma once

class Brush;

// For the tutorial:
void PaintSpotlight(Brush& brush);           // a dark layer, but one button stays bright
void PaintGather(Brush& brush, float part);  // a ring of rays; `part` is from 0 (wide) to 1
