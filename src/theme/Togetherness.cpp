#include "theme/Togetherness.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

// Paints a padlock in the shape of a heart. If `state` is "broken", it is grey and has a crack.
void PaintHeartLock(Brush& brush, std::string_view state) {
  const Options broken{{"gold", "#8b8478"}, {"broken", switchedOn}};
  PaintDrawing(brush, "places/heart-lock", brush.Whole(), state == "broken" ? broken : Options{});
}

// Paints a place, in a frame that has the colour of its quality. `words` are its quality and its
// name, for example "2 镜湖".
void PaintOuting(Brush& brush, std::string_view words) {
  const auto [quality, place] = SplitAtSpace(words);
  PaintDrawingFromList(brush, "places", place, brush.WithinMargin(/*inset=*/3));
  DrawFrame(brush, /*inset=*/3, /*width=*/2.5f, ColorOfQuality(quality));
}

// Paints letter paper with the name of a poem, from top to bottom. `words` are its quality and its
// name, for example "3 将进酒".
void PaintPoem(Brush& brush, std::string_view words) {
  const auto [quality, name] = SplitAtSpace(words);
  const Vec2 size = brush.Size(), column = size * Vec2{0.36f, 0.8f};  // between the red lines
  PaintDrawing(brush, "widgets/letter-paper", brush.Whole());
  brush.WriteDownwards(name, RectAround(/*middle=*/size * 0.5f, column), ink);
  DrawFrame(brush, /*inset=*/3, /*width=*/2.5f, ColorOfQuality(quality));
}
