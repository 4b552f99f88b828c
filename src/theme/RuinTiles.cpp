#include "theme/RuinTiles.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Foes.h"
#include "theme/Palette.h"
#include "theme/People.h"
#include "theme/Words.h"

// Paints an upright stone, as the player finds them in ruins, with a glowing character. If `word`
// is 空 (empty), he has already taken what the stone had for him, and it is blank.
static void PaintStele(Brush& brush, std::string_view word) {
  PaintDrawing(brush, "tiles/stele", brush.Whole());
  const bool isBlank = word == "空";
  if (isBlank) return;
  const Vec2 middle = brush.Size() * Vec2{0.5f, 0.46f}, shadow = middle + Vec2{1, 1.5f};
  const float size = 0.32f * brush.Size().x;
  brush.Write(word, Face::Heading, size, shadow, Rgb(0x23443c));
  brush.Write(word, Face::Heading, size, middle, Rgb(0xf4fff6));
}

// Paints one cell of a ruin's map. `what` is its content: an enemy such as "foe 魔", "person 王老",
// "stele 剑", or a drawing such as "chest" and "ground 2".
void PaintTile(Brush& brush, std::string_view what) {
  const auto [kind, word] = SplitAtSpace(what);
  if (kind == "foe") return PaintFoe(brush, word);
  if (kind == "person") return PaintFigure(brush, word);
  if (kind == "stele") return PaintStele(brush, word);
  PaintDrawing(brush, fmt::format("tiles/{}{}", kind, word), brush.Whole());
}
