/*
 * Paints one of two cloud drawings, chosen by the seed.
 */
#include "theme/Clouds.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"

void PaintPaperCloud(Brush& brush, Vec2 middle, Vec2 half, int seed) {
  // Negative odd seeds count as odd: -3 % 2 is -1.
  const char* drawing = seed % 2 ? "places/cloud" : "places/long-cloud";
  PaintDrawing(brush, drawing, RectAround(middle, half));
}
