#pragma once

class Brush;

// For the tutorial:
void PaintSpotlight(Brush& brush);                      // a dark layer, but one button stays bright
void PaintAttentionRing(Brush& brush, float progress);  // a ring of rays, from 0 (wide) to 1
