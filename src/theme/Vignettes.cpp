#include "theme/Vignettes.h"

#include <algorithm>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a building of a sect: the drawing that the list "halls" has for this kind. At the bottom,
// there is space for its name.
void PaintHall(Brush& brush, std::string_view kind) {
  constexpr float nameHeight = 26, shadowHeight = 10;
  const Vec2 size = brush.Size();
  const float ground = size.y - nameHeight;
  const Rect shadow{{0.1f * size.x, ground - shadowHeight}, {0.8f * size.x, shadowHeight}};
  brush.Fill(Box(shadow, /*radius=*/5), Thin(Rgb(0x1f2b28), 0.5f), /*softness=*/8);
  PaintListed(brush, "halls", kind, /*place=*/{{0, 0}, {size.x, ground}});
}

// Paints the picture on a scroll: the drawing for this word, or else some hills. It is a little
// wider than the paper, which cuts off its sides.
void PaintVignette(Brush& brush, Rect paper, std::string_view word) {
  const float width = 1.14f * paper.size.x;
  const float height = 0.95f * width;  // the shape of all these drawings
  const Rect place{{paper.Center().x - width / 2, paper.Max().y - height}, {width, height}};
  // It is painted on a layer first, from which only what lies on the paper is copied.
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  if (!PaintListed(onLayer, "menu", word, place)) PaintDrawing(onLayer, "menu/hills", place);
  brush.FillWithin(paper, Box(paper), [&](float x, float y) { return layer.At({x, y}); });
}
