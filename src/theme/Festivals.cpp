#include "theme/Festivals.h"

#include <fmt/format.h>

#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Words.h"

using namespace Palette;

// Paints a round paper lantern with a tassel. It is red, gold, or dim (not lit).
void PaintLantern(Brush& brush, std::string_view kind) {
  Options options{{"lit", "gold"}};  // light around it; the drawing's own paper is red
  if (kind == "gold") options = {{"lit", "gold"}, {"paper", "#d08a25"}, {"light", "#ffe9a8"}};
  if (kind == "dim")
    options = {
        {"paper", "#7a443a"}, {"light", "#a87462"}, {"cord", "#6a4a40"}, {"metal", "#7d6846"}};
  PaintDrawing(brush, "places/paper-lantern", brush.Whole(), options);
}

// Paints one of three galloping bulls, with his number on a coloured blanket. "2 0" is bull 2 in
// the first picture of a leap, "2 1" in the next one. These pictures only differ in his legs.
void PaintBull(Brush& brush, std::string_view words) {
  const auto [number, picture] = SplitAtSpace(words);
  const char* colorOfBlanket = number == "1" ? "red" : number == "2" ? "blue" : "jade";
  PaintDrawing(brush, "foes/racebull", brush.Whole(),
               {{"legs", fmt::format("bull{}", picture)}, {"cloth", colorOfBlanket}});
  const Vec2 middleOfBlanket = brush.Size() * Vec2{0.385f, 0.41f};
  brush.Write(number, Face::Heading, /*size=*/0.2f * brush.Size().y, middleOfBlanket, lightPaper);
}

// Paints the start or the finish of a race: a line on the track, and a banner that shows `word`.
void PaintRaceGate(Brush& brush, std::string_view word) {
  PaintDrawing(brush, "places/race-gate", brush.Whole());
  const Vec2 banner{brush.Size().x / 2, 35};  // its middle
  brush.Write(word, Face::Heading, 42, banner, lightPaper);
}

// Paints a smiling snowman, who stands on the picture's lower edge. `scarf` is "jade" or "red".
void PaintSnowman(Brush& brush, std::string_view scarf) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y);
  PaintDrawing(brush, "foes/snowman", {{(size.x - side) / 2, size.y - side}, {side, side}},
               {{"face", "snow-smile"}, {"scarf", std::string(scarf)}});
}
