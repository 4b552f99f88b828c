#include "theme/Tile.h"

#include <map>
#include <mutex>
#include <tuple>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

constexpr Color darkest = Rgb(0x0c0807);            // of shadows on a tile
constexpr float tileMargin = 3, faceMargin = 6.6f;  // the face is what is inside the border

// Paints the border of a tile and its shadow. The border is brighter above, where the light is.
void PaintBorder(Brush& brush, Rect tile, Color color) {
  constexpr float contour = 0.8f;
  const Rect withinContour = RectAround(tile.Center(), tile.size * 0.5f - Vec2{contour, contour});
  PaintShadow(brush, tile, /*radius=*/7, Thin(ink, 0.45f));
  brush.Fill(Box(tile, /*radius=*/7), Darker(color, 0.6f));
  brush.Fill(Box(withinContour, /*radius=*/6),
             Downwards(tile, Mix(color, lightPaper, 0.5f), color, /*stains=*/0));
}

// Paints an empty tile. A bag shows sixty at once, so each kind is kept after its first time.
void PaintKeptTile(Brush& brush, std::string_view quality) {
  static std::mutex mutex;  // several threads paint pictures
  static std::map<std::tuple<std::string, int, int, float>, Bitmap> tiles;
  constexpr size_t mostKept = 40;
  const auto [width, height] = brush.Pixels();
  const std::tuple kind{std::string(quality.substr(0, 1)), width, height, brush.PixelsPerUnit()};
  const std::lock_guard lock(mutex);
  if (tiles.size() == mostKept && !tiles.contains(kind)) tiles.clear();
  const auto [tile, isNew] = tiles.try_emplace(kind, width, height);
  if (isNew) {
    Brush first(tile->second, brush.PixelsPerUnit());
    Inks inks{{"color", InkOf(PigmentOf(quality))}};
    const bool isHighest = quality.starts_with('7') || quality.starts_with('8');
    if (isHighest) inks.emplace("highest", "gold");  // lets the drawing have golden corners
    PaintDrawing(first, "items/tile", first.Whole(), inks);
  }
  brush.Copy(tile->second);
}

constexpr float boardHeight = 24;

// Paints the wooden board at the foot of a niche, with a shadow above it and a light on its edge.
void PaintBoard(Brush& brush, Rect board) {
  const float width = board.size.x;
  brush.Fill(Box({board.min - Vec2{0, 5}, {width, 6}}), Thin(darkest, 0.5f), /*softness=*/5);
  brush.Fill(Box(board, /*radius=*/2), Downwards(board, Rgb(0x5a4030), Rgb(0x33231b)));
  brush.Fill(Box({board.min, {width, 2}}), Rgb(0x94714f));
}

// Paints a niche of a cabinet. The light in it and the border have the colour of the quality.
void PaintNiche(Brush& brush, std::string_view quality) {
  const Color color = PigmentOf(quality);
  const Rect wall = brush.WithinMargin(faceMargin);
  PaintBorder(brush, brush.WithinMargin(tileMargin), color);
  brush.Fill(Rough(Box(wall, /*radius=*/4), 0.4f, /*seed=*/2),
             Outwards(wall.Center(), /*radius=*/0.75f * wall.size.x, Mix(color, lightPaper, 0.25f),
                      Rgb(0x2a201b)));
  PaintBoard(brush, {{wall.min.x, wall.Max().y - boardHeight}, {wall.size.x, boardHeight}});
}

}  // namespace

void PaintOnTile(Brush& brush, std::string_view quality,
                 const std::function<void(Brush& brush)>& paintThing) {
  PaintKeptTile(brush, quality);
  paintThing(brush);
  brush.Brighten();
}

void PaintOnShelf(Brush& brush, std::string_view quality,
                  const std::function<void(Brush& brush, Rect place)>& paintThing) {
  PaintNiche(brush, quality);
  const Rect wall = brush.WithinMargin(faceMargin);
  constexpr float leastSpaceAbove = 13, belowEdge = 1;  // things stand a little behind the edge
  const float foot = wall.Max().y - boardHeight + belowEdge;
  const float side = std::min(foot - leastSpaceAbove, 0.52f * brush.Size().x);
  paintThing(brush, SquareAround({wall.Center().x, foot - side / 2}, side));
  brush.Brighten();
}

Rect PlaceOfTreasure(Rect place) {
  constexpr float leastSpaceAbove = 13;
  const float foot = place.Max().y, side = std::min(1.42f * place.size.x, foot - leastSpaceAbove);
  return SquareAround({place.Center().x, foot - side / 2}, side);
}
