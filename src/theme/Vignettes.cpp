#include "theme/Vignettes.h"

#include <algorithm>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a building of a sect, with space for its name at the bottom.
void PaintHall(Brush& brush, std::string_view kind) {
  constexpr float nameHeight = 26, heightOfDrawing = 200.0f / 240;  // compared with its width
  const Vec2 size = brush.Size();
  const float ground = size.y - nameHeight;
  const Rect shadow{{size.x * 0.1f, ground - 10}, {size.x * 0.8f, 10}};
  brush.Fill(Box(shadow, /*radius=*/5), Thin(Rgb(0x1f2b28), 0.5f), /*softness=*/8);
  const float height = std::min(ground, heightOfDrawing * size.x);
  PaintListed(brush, "halls", kind, {{0, ground - height}, {size.x, height}});
}

// Paints the picture on a scroll: the drawing for this word, or else some hills. It is a little
// wider than the paper, which cuts off its sides. It gets a layer of its own, or what is drawn
// would throw shadows on the paper.
void PaintVignette(Brush& brush, Rect face, std::string_view word) {
  constexpr float wider = 1.14f, heightOfDrawing = 0.95f;  // compared with its width
  const float width = wider * face.size.x, height = heightOfDrawing * width;
  const Rect place{{face.Center().x - width / 2, face.Max().y - height}, {width, height}};
  Layer layer(brush);
  Brush painter = layer.Painter();
  if (!PaintListed(painter, "menu", word, place)) PaintDrawing(painter, "menu/hills", place);
  brush.FillWithin(face, Box(face), [&](float x, float y) { return layer.At({x, y}); });
}
