#include "theme/Togetherness.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

void PaintFrame(Brush& brush, Color color) {
  brush.Fill(Rough(Outline(Box(brush.Whole(3), 5), 2.5f), 0.4f), color);
}

}  // namespace

// Paints a padlock in the shape of a heart. If `state` is "broken", it is grey and has a crack.
void PaintHeartLock(Brush& brush, std::string_view state) {
  const Inks broken{{"gold", "#8b8478"}, {"broken", "ink"}};
  PaintDrawing(brush, "places/heart-lock", brush.Whole(), state == "broken" ? broken : Inks{});
}

// Paints a picture of the place, in a frame in the colour of its quality.
void PaintOuting(Brush& brush, std::string_view words) {
  const std::string_view place = words.substr(std::min(words.size(), words.find(' ') + 1));
  PaintListed(brush, "places", place, brush.Whole(/*inset=*/3));
  PaintFrame(brush, PigmentOf(words));
}

// Paints letter paper with the name of a poem, from top to bottom, and a red seal. `words` are its
// quality and its name, for example "3 将进酒".
void PaintPoem(Brush& brush, std::string_view words) {
  constexpr size_t bytes = 3;  // of each character
  const std::string_view name = words.substr(std::min(words.size(), words.find(' ') + 1));
  const float characters = std::max(1.0f, static_cast<float>(name.size() / bytes));
  const Vec2 size = brush.Size();
  brush.Fill(Box(brush.Whole(/*inset=*/3), /*radius=*/5),
             Downwards(brush.Whole(), lightPaper, Mix(lightPaper, shade, 0.4f), /*stains=*/0.6f));
  for (const float x : {0.13f, 0.31f, 0.69f, 0.87f})  // red lines between the columns
    brush.Fill(Line({size.x * x, 14}, {size.x * x, size.y - 14}, 1), Thin(sealRed, 0.45f));
  const float height = std::min(0.34f * size.y, (size.y - 24) / characters);  // of each character
  Vec2 middle{size.x * 0.5f, (size.y - height * (characters - 1)) / 2};       // of the first one
  for (size_t at = 0; at + bytes <= name.size(); at += bytes) {
    brush.Write(name.substr(at, bytes), Face::Heading, 0.98f * height, middle, ink);
    middle.y += height;
  }
  const Vec2 seal = Vec2{0.11f, 0.11f} * size.y;
  brush.Fill(Rough(Box({size * Vec2{0.1f, 0.78f}, seal}, /*radius=*/2), 0.6f), sealRed);
  PaintFrame(brush, PigmentOf(words));
}
