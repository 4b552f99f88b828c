#include "theme/Landscape.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

using namespace Palette;

// Paints a distant pine, which stands on the point `foot`.
void PaintPine(Brush& brush, Vec2 foot, float height, float /*lean*/, Color color) {
  const Rect place{foot - Vec2{height / 2, height}, {height, height}};
  PaintDrawing(brush, "places/far-pine", place, {{"tone", InkOf(color)}});
}

void PaintFarHills(Brush& brush, float foot) {
  const Ridge hills[] = {// base, height, width, colour, opacity, seed
                         {foot - 190, 150, 0.30f, Rgb(0xa9b0a8), 0.26f, 27},
                         {foot - 128, 130, 0.25f, Rgb(0x83908a), 0.27f, 34},
                         {foot - 58, 100, 0.34f, Rgb(0x5b6b66), 0.25f, 41}};
  for (const Ridge& ridge : hills) PaintRidgeInUnits(brush, ridge);
}
