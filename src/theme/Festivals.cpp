#include "theme/Festivals.h"

#include <fmt/format.h>

#include <cstdio>
#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a round paper lantern with a tassel. It is red, gold, or dim (not lit).
void PaintLantern(Brush& brush, std::string_view kind) {
  Inks inks{{"lit", "gold"}};  // so that the drawing has light around it; its paper is red
  if (kind == "gold") inks = {{"lit", "gold"}, {"paper", "#d08a25"}, {"light", "#ffe9a8"}};
  if (kind == "dim")
    inks = {{"paper", "#8d8376"}, {"light", "#c9bfae"}, {"cord", "#7d746a"}, {"metal", "#7d746a"}};
  PaintDrawing(brush, "places/paper-lantern", brush.Whole(), inks);
}

// Paints a galloping bull with his number on his blanket. `which` is this number, from 1 to 3, and
// that of the picture. `picturesPerLeap` of them show one leap.
void PaintBull(Brush& brush, std::string_view which) {
  int number = 1, picture = 0;
  std::sscanf(std::string(which).c_str(), "%d %d", &number, &picture);
  constexpr const char* cloths[] = {"red", "blue", "jade"};
  const Vec2 size = brush.Size(), blanket = size * Vec2{0.385f, 0.41f};
  PaintDrawing(brush, "foes/racebull", brush.Whole(),
               {{"legs", fmt::format("bull{}", picture % picturesPerLeap)},
                {"cloth", cloths[std::clamp(number, 1, 3) - 1]}});
  brush.Write(std::to_string(number), Face::Heading, size.y * 0.2f, blanket, lightPaper);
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
