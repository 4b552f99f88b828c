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
  Options options{{"lit", switchedOn}};  // Light surrounds it. The drawing has the red colours.
  if (kind == "gold") options = {{"lit", switchedOn}, {"paper", "#d08a25"}, {"light", "#ffe9a8"}};
  if (kind == "dim")
    options = {
        {"paper", "#7a443a"}, {"light", "#a87462"}, {"cord", "#6a4a40"}, {"metal", "#7d6846"}};
  PaintDrawing(brush, "places/paper-lantern", brush.Whole(), options);
}

// Paints a lantern that floats on the water, such as "lit 鲤鱼灯" or "unlit 鲤鱼灯".
void PaintFloatingLantern(Brush& brush, std::string_view words) {
  const auto [state, name] = SplitAtSpace(words);
  const Options options{{std::string(state), switchedOn}};
  PaintDrawingFromList(brush, "lanterns", name, brush.Whole(), View::Whole, options);
}

// Returns the colours of one of the three bulls in a race. All are golden, but none like another.
static Options ColorsOfBull(std::string_view number) {
  if (number == "1") return {{"cloth", "red"}, {"fur", "#d9952a"}, {"mane", "#6a3c18"}};
  if (number == "2")
    return {{"cloth", "blue"}, {"fur", "#e6c270"}, {"mane", "#f4e6c0"}, {"belly", "#fbeccb"}};
  return {{"cloth", "jade"}, {"fur", "#b5622a"}, {"mane", "#33201a"}, {"horn", "#d8b878"}};
}

// Paints one of three galloping bulls, with his number on a blanket. "2 0" is bull 2 in the first
// picture of a leap, "2 1" in the next one. These pictures only differ in his legs.
void PaintBull(Brush& brush, std::string_view words) {
  const auto [number, picture] = SplitAtSpace(words);
  Options looks = ColorsOfBull(number);
  looks["legs"] = fmt::format("bull{}", picture);
  PaintDrawing(brush, "foes/racebull", brush.Whole(), looks);
  const Vec2 middleOfBlanket = brush.Size() * Vec2{0.385f, 0.41f};
  brush.Write(number, Face::Heading, /*size=*/0.2f * brush.Size().y, middleOfBlanket, lightPaper);
}

// Paints the start or the finish of a race: a line on the track, and a banner that shows `word`.
void PaintRaceGate(Brush& brush, std::string_view word) {
  PaintDrawing(brush, "places/race-gate", brush.Whole());
  const Vec2 banner{brush.Size().x / 2, 35};  // its middle
  brush.Write(word, Face::Heading, 42, banner, lightPaper);
}

// Paints the sparks of one ring of a firework. Their tails point to the middle, from which they
// come.
static void PaintSparks(Brush& brush, Vec2 middle, float radius, float tail, Color color) {
  constexpr int toNextSpark = 20;  // degrees
  const auto at = [=](float distance, int degrees) {
    return Turned(middle + Vec2{distance, 0}, /*around=*/middle, static_cast<float>(degrees));
  };
  for (int degrees = 0; degrees < 360; degrees += toNextSpark) {
    const Vec2 spark = at(radius, degrees);
    brush.DrawLine(at(radius - tail, degrees), spark, /*width=*/2, WithOpacityTimes(color, 0.5f));
    brush.FillDisc(spark, /*radius=*/6, WithOpacityTimes(color, 0.4f), /*softness=*/5);
    brush.FillDisc(spark, /*radius=*/2.6f, color);
  }
}

// Paints one of the eight pictures of a firework, whose rings of sparks grow, first fast and then
// slowly, and fade. `picture` is its number, from 0 to 7.
void PaintFirework(Brush& brush, std::string_view picture) {
  constexpr float last = 7;
  const float progress = static_cast<float>(NumberIn(picture)) / last;
  const float opacity = 1 - progress * progress;
  const Vec2 size = brush.Size(), middle = size * 0.5f;
  const float reach = 0.48f * std::min(size.x, size.y);
  const float radius = std::lerp(0.2f * reach, reach, std::sqrt(progress));
  const float tail = 0.35f * radius * (1 - progress);
  const Color glow = WithOpacity(Rgb(0xffd9a0), 0.5f * opacity);
  brush.FillDisc(middle, 0.3f * radius, glow, /*softness=*/0.6f * radius);
  PaintSparks(brush, middle, radius, tail, WithOpacity(Rgb(0xffd36a), opacity));
  PaintSparks(brush, middle, 0.72f * radius, tail, WithOpacity(Rgb(0xff8fa0), opacity));
  PaintSparks(brush, middle, 0.44f * radius, tail, WithOpacity(Rgb(0xfff3d8), opacity));
}

// Paints a smiling snowman, who stands on the picture's lower edge. `scarf` is "jade" or "red". The
// one with the red scarf wears a straw hat, the other one a cap of fur.
void PaintSnowman(Brush& brush, std::string_view scarf) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y);
  Options looks{{"face", "snow-smile"}, {"scarf", std::string(scarf)}};
  if (scarf == "jade") looks["cap"] = switchedOn;
  PaintDrawing(brush, "foes/snowman", {{(size.x - side) / 2, size.y - side}, {side, side}}, looks);
}
