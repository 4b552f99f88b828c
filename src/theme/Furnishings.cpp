#include "theme/Furnishings.h"

#include <fmt/format.h>

#include <iterator>
#include <sstream>

#include "theme/Banners.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Tile.h"
#include "theme/Wash.h"

using namespace Palette;

// A box without its corners: a square with the side `step` is missing at each. The shape is a
// function that returns how far a point is from the edge, negative inside.
static auto SteppedBox(Rect box, float step) {
  const Vec2 middle = box.Center(), half = box.size * 0.5f;
  return DistanceToEdge([=](float x, float y) {
    const float toSide = half.x - std::abs(x - middle.x), toEnd = half.y - std::abs(y - middle.y);
    const float toMissingSquare = std::max(toSide, toEnd) - step;
    return -std::min({toSide, toEnd, toMissingSquare});
  });
}

// Paints a thin golden line, which steps inwards at the corners. On low cards it is a plain box.
static void PaintGoldenLine(Brush& brush, float inset) {
  constexpr Color brightGold = Rgb(0xd8b468);
  constexpr float leastHeight = 56;  // for the steps
  if (brush.Size().y < leastHeight) {
    brush.Fill(Outline(Box(brush.WithinMargin(inset), /*radius=*/3), /*width=*/1),
               Thin(brightGold, 0.7f));
    return;
  }
  brush.Fill(Outline(SteppedBox(brush.WithinMargin(inset), /*step=*/6), /*width=*/1.1f),
             Thin(brightGold, 0.8f));
}

void PaintFrame(Brush& brush) {
  brush.Fill(Outline(Box(brush.WithinMargin(0.8f)), /*width=*/1.6f), Rgb(0x2a211c));
  PaintGoldenLine(brush, /*inset=*/5);
}

// Paints a lacquered card with a shadow.
static void PaintLacquer(Brush& brush, Color above, Color below) {
  constexpr float edge = 3;  // from that of the picture, which leaves room for the shadow
  const float radius = std::min(5.0f, brush.Size().y / 2 - edge);
  PaintShadow(brush, brush.WithinMargin(edge), radius, Thin(ink, 0.45f));
  brush.Fill(Box(brush.WithinMargin(edge), radius),
             Downwards(brush.Whole(), above, below, /*stains=*/0.08f));
  brush.Fill(Outline(Box(brush.WithinMargin(edge + 0.5f), radius), /*width=*/1.2f), Rgb(0x1c1512));
  PaintGoldenLine(brush, /*inset=*/edge + 3.5f);
}

void PaintCard(Brush& brush) {
  PaintLacquer(brush, Rgb(0x46392f), Rgb(0x27201c));
}

void PaintDullCard(Brush& brush) {
  PaintLacquer(brush, Rgb(0x7b7166), Rgb(0x625a51));
}

void PaintGoldenCard(Brush& brush) {
  PaintLacquer(brush, Rgb(0x8a6526), Rgb(0x3c2a16));
  brush.Fill(Outline(Box(brush.WithinMargin(4), /*radius=*/5), /*width=*/2), Rgb(0xe3c06a));
}

void PaintPlaque(Brush& brush, std::string_view color) {
  const Color lacquer = color == "red"    ? sealRed
                        : color == "jade" ? Rgb(0x2f6b52)
                        : color == "gold" ? Rgb(0x8a6526)
                        : color == "blue" ? Rgb(0x2c5578)
                                          : Color{};
  if (lacquer == Color{}) return PaintCard(brush);
  PaintLacquer(brush, Mix(lacquer, lightPaper, 0.08f), Darker(lacquer, 0.3f));
}

// Paints a card with one of a shop's wares before a pale moon. There is room for a line of text
// below it, which is 50 high.
void PaintWare(Brush& brush, std::string_view ware) {
  PaintCard(brush);
  const Vec2 size = brush.Size();
  constexpr float textHeight = 50, margin = 16;
  const float moon = size.y - textHeight - margin;  // its width
  const Vec2 middle{size.x / 2, margin + moon / 2};
  PaintDrawing(brush, "items/pale-moon", SquareAround(middle, moon));
  PaintListed(brush, "items", ware, SquareAround(middle, 0.86f * moon));
}

// Paints an empty round hollow for a skill, with a plus if the player can fill it.
void PaintSocket(Brush& brush, std::string_view sign) {
  const Inks plus{{"plus", "gold"}};  // the drawing has a part for it
  PaintDrawing(brush, "items/socket", brush.Whole(), sign == "+" ? plus : Inks{});
}

// Paints a niche with the dark shape of a treasure that isn't there yet.
static void PaintNicheWithShape(Brush& brush, Rect place, std::string_view treasure) {
  Layer niche(brush, place.size), shape(brush, place.size);
  Brush nichePainter = niche.Painter(), shapePainter = shape.Painter();
  PaintOnShelf(nichePainter, /*quality=*/"", [&](Brush&, Rect usual) {
    PaintListed(shapePainter, "items", treasure, PlaceOfTreasure(usual));
  });
  brush.FillWithin(place, Everywhere(), [&](float x, float y) {
    const Vec2 here = Vec2{x, y} - place.min;
    constexpr Color candlelight = Rgb(0x5a3416), darkShape = Rgb(0x140d09);
    const Color wall = niche.At(here);
    const Color warmWall = Thin(Mix(wall, candlelight, 0.42f), wall.a / 255.0f);
    return Mix(warmWall, darkShape, 0.8f * shape.At(here).a / 255.0f);
  });
}

// Paints the niches of a cabinet. The words are the number of columns, how many niches are covered
// by other pictures, and the treasures that belong into the others. Only their dark shapes are
// seen.
void PaintNiches(Brush& brush, std::string_view words) {
  constexpr float gap = 8, height = 140;  // of a niche; below it there is room for texts
  std::istringstream input{std::string(words)};
  int columns = 1, covered = 0;
  input >> columns >> covered;
  const std::vector<std::string> treasures(std::istream_iterator<std::string>(input), {});
  const int count = covered + static_cast<int>(treasures.size());
  const int rows = std::max(1, (count + columns - 1) / columns);
  const Vec2 all = brush.Size() + Vec2{gap, gap};
  const Vec2 step{all.x / static_cast<float>(columns), all.y / static_cast<float>(rows)};
  for (int i = covered; i < count; ++i) {
    const Vec2 cell{static_cast<float>(i % columns), static_cast<float>(i / columns)};
    PaintNicheWithShape(brush, {cell * step, {step.x - gap, height}}, treasures[i - covered]);
  }
}
