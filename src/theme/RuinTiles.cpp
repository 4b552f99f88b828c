#include "theme/RuinTiles.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/FightPictures.h"
#include "theme/Palette.h"
#include "theme/People.h"
#include "theme/Words.h"

// Paints a stele with a glowing character. If `word` is 空 (empty), its treasure has been taken,
// and it is blank.
static void PaintStele(Brush& brush, std::string_view word) {
  PaintDrawing(brush, "tiles/stele", brush.Whole());
  if (word == "空") return;
  const Vec2 size = brush.Size(), middle = size * Vec2{0.5f, 0.46f};
  const float height = 0.32f * size.x;
  brush.Write(word, Face::Heading, height, middle + Vec2{1, 1.5f}, Rgb(0x23443c));  // its shadow
  brush.Write(word, Face::Heading, height, middle, Rgb(0xf4fff6));
}

void PaintTile(Brush& brush, std::string_view what) {
  const auto [kind, word] = SplitAtSpace(what);
  if (kind == "foe")
    PaintFoe(brush, word);
  else if (kind == "person")
    PaintFigure(brush, word);
  else if (kind == "stele")
    PaintStele(brush, word);
  else
    PaintDrawing(brush, fmt::format("tiles/{}{}", kind, word), brush.Whole());
}
