#include "theme/FightPictures.h"

#include <map>
#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Layer.h"
#include "theme/NameList.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

// The colours of a number that flies up: it is light above, and strong below.
struct InkLetter {
  std::string_view name;
  Color top, bottom;
};
constexpr InkLetter inkLetters[] = {
    {"red", Rgb(0xffc98a), Rgb(0xf53a22)},    {"gold", Rgb(0xfff6b8), Rgb(0xffa51f)},
    {"green", Rgb(0xe2f7b4), Rgb(0x3fb562)},  {"blue", Rgb(0xd6f3ff), Rgb(0x3f9ce0)},
    {"purple", Rgb(0xf6d4ff), Rgb(0xb05ad6)}, {"grey", Rgb(0xfffaf0), Rgb(0xcfc6b6)}};

}  // namespace

// Paints one character of a number such as -75, which flies up from a fighter who loses hit points.
// `words` are its colour and the character, such as "red 7". It is lighter at its top, and has a
// dark contour, so that it can be read on any ground.
void PaintInkLetter(Brush& brush, std::string_view words) {
  const auto [color, letter] = SplitAtSpace(words);
  const auto* colors = std::ranges::find(inkLetters, color, &InkLetter::name);
  if (colors == std::end(inkLetters) || letter.empty()) return;
  const Vec2 middle = brush.Size() * 0.5f;
  const float size = brush.Size().y / 1.3f;  // leaves room for the contour
  brush.WriteThick(letter, size, middle, /*contour=*/Rgb(0x2a1210), /*thicker=*/size / 11);
  // A letter can only be written in a single colour. So it is written on a layer first, in any
  // colour, since only its shape is used. Then each of its points gets the colour for its height.
  Layer layer(brush);
  layer.Painter().WriteThick(letter, size, middle, /*any colour*/ ink, /*thicker=*/size / 45);
  const float top = middle.y - 0.3f * size, height = 0.6f * size;  // of a digit
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float down = (y - top) / height;  // 0 at the top of the digit, 1 at its foot
    return WithOpacity(Mix(colors->top, colors->bottom, down), layer.OpacityAt({x, y}));
  });
}

// Paints how a fight has ended: the character 胜 (won) in a red seal with golden light, or 败
// (lost) in a grey one.
void PaintVerdict(Brush& brush, std::string_view character) {
  const bool isWon = character == "胜";
  const Color seal = isWon ? sealRed : Rgb(0x4b4440);
  Options options{{"seal", HexOf(seal)}};
  if (isWon) options["won"] = switchedOn;  // shows the light
  PaintDrawing(brush, "widgets/verdict", brush.Whole(), options);
  const Vec2 middle = brush.Size() * Vec2{0.503f, 0.498f};  // of the seal in the drawing
  const Vec2 shadow = middle + Vec2{2, 2.5f};
  const float size = 0.365f * brush.Size().y;
  brush.WriteLarge(character, size, shadow, Darker(seal, 0.6f));
  brush.WriteLarge(character, size, middle, Rgb(0xfff1cf));
}

// Paints a small round sign with a character.
void PaintMark(Brush& brush, std::string_view character) {
  PaintDrawing(brush, "widgets/mark", brush.Whole(), {{"color", HexOf(jade)}});
  brush.Write(character, Face::Heading, /*size=*/0.575f * brush.Size().x, brush.Size() * 0.5f,
              lightPaper);
}

// Returns the colour of an effect's tile. assets/drawings/effects.txt has those that differ from
// the usual one.
static Color ColorOfEffect(std::string_view name, Color usual) {
  static const std::map<std::string, Color> colors{
      {"gold", Rgb(0xb87a14)}, {"blue", Rgb(0x2a6dac)}, {"red", Rgb(0xb32a24)}};
  const std::vector<std::string>* words = FindName(ListNamed("effects"), name);
  return words ? colors.at(words->front()) : usual;
}

// Paints a tiny tile for an effect on a fighter, such as a poison, with its emblem. An effect
// without an emblem gets the first character of its name, and one without a colour gets `usual`.
void PaintEffect(Brush& brush, std::string_view name, Color usual) {
  const Color color = ColorOfEffect(name, usual);
  const float width = brush.Size().x, radius = 0.26f * width, edge = 0.045f * width;
  brush.Fill(Box(brush.Whole(), radius), Rgb(0x1b1512));  // Only its dark edge stays visible.
  const Rect tile = brush.WithinMargin(edge);
  brush.Fill(Box(tile, radius - edge),
             Downwards(tile, Mix(color, lightPaper, 0.2f), Darker(color, 0.25f), /*stains=*/0));
  const float toLine = 1.6f * edge;  // from the edges of the picture to a thin light line
  brush.Fill(Outline(Box(brush.WithinMargin(toLine), radius - toLine), /*width=*/0.7f * edge),
             WithOpacity(lightPaper, 0.4f));
  const Vec2 center = brush.Size() * 0.5f;
  const float side = 0.93f * width;
  // The emblem throws a shadow, so that it stands out from the tile.
  PaintEmblem(brush, "effect", name, SquareAround(center + Vec2{0, edge}, side),
              Darker(color, 0.65f));
  const bool hasEmblem =
      PaintEmblem(brush, "effect", name, SquareAround(center, side), Rgb(0xfffaec));
  if (!hasEmblem)  // WriteThick only writes the first character.
    brush.WriteThick(name, /*size=*/0.74f * width, center, lightPaper, /*thicker=*/0.02f * width);
}
