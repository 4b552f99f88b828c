#include "theme/Togetherness.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

// Paints a padlock in the shape of a heart. If `state` is "broken", it is grey and has a crack.
void PaintHeartLock(Brush& brush, std::string_view state) {
  const Inks broken{{"gold", "#8b8478"}, {"broken", "ink"}};
  PaintDrawing(brush, "places/heart-lock", brush.Whole(), state == "broken" ? broken : Inks{});
}

// Paints a picture of the place, in a frame in the colour of its quality.
void PaintOuting(Brush& brush, std::string_view words) {
  const std::string_view place = words.substr(std::min(words.size(), words.find(' ') + 1));
  PaintListed(brush, "places", place, brush.Whole(/*inset=*/3));
  DrawFrame(brush, /*inset=*/3, /*width=*/2.5f, PigmentOf(words));
}

// Paints letter paper with the name of a poem, from top to bottom, and a red seal. `words` are its
// quality and its name, for example "3 将进酒".
void PaintPoem(Brush& brush, std::string_view words) {
  const Vec2 size = brush.Size();
  brush.Fill(Box(brush.Whole(/*inset=*/3), /*radius=*/5),
             Downwards(brush.Whole(), lightPaper, Mix(lightPaper, shade, 0.4f), /*stains=*/0.6f));
  constexpr float margin = 14, column = 0.36f;        // of the paper, and a part of its width
  for (const float x : {0.14f, 0.32f, 0.68f, 0.86f})  // red lines beside the columns
    brush.Fill(Line({size.x * x, margin}, {size.x * x, size.y - margin}, 1), Thin(sealRed, 0.45f));
  const std::string_view name = words.substr(std::min(words.size(), words.find(' ') + 1));
  brush.WriteDownwards(name, RectAround(size * 0.5f, {column * size.x / 2, size.y / 2 - margin}),
                       ink);
  brush.Fill(Rough(Box(SquareAround(size * Vec2{0.2f, 0.83f}, 0.11f * size.y)), 0.6f), sealRed);
  DrawFrame(brush, /*inset=*/3, /*width=*/2.5f, PigmentOf(words));
}
