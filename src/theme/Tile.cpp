#include "theme/Tile.h"

#include <map>
#include <mutex>
#include <tuple>

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Returns the largest square in the middle of the picture that has such a margin around it.
Rect MiddleSquare(const Brush& brush, float margin) {
  const Vec2 size = brush.Size();
  return SquareAround(size * 0.5f, std::min(size.x, size.y) - 2 * margin);
}

constexpr Color darkest = Rgb(0x0c0807);            // of shadows on a tile
constexpr float tileMargin = 3, faceMargin = 6.6f;  // the face is what is inside the border

// Paints a golden angle on each corner of a tile.
void PaintGoldCorners(Brush& brush, Rect tile) {
  constexpr float inset = 3, arm = 9, width = 2.8f;
  for (const Vec2 toCorner : {Vec2{-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
    const Vec2 corner = tile.Center() + toCorner * (tile.size.x / 2 - inset);
    const Vec2 across = corner - Vec2{toCorner.x * arm, 0};
    const Vec2 down = corner - Vec2{0, toCorner.y * arm};
    const auto paintAngle = [&](float thickness, Color color) {
      brush.Fill(Line(corner, across, thickness), color);
      brush.Fill(Line(corner, down, thickness), color);
    };
    paintAngle(width + 2, Darker(gold, 0.75f));  // the contour
    paintAngle(width, Rgb(0xf0d07a));
  }
}

// Paints the border of a tile and its shadow. The border is brighter above, where the light is.
void PaintBorder(Brush& brush, Rect tile, Color color) {
  // The face will be painted on the middle. Leaving that out saves time. A shape returns how far a
  // point is from its edge, negative inside. So `-face` is everything but the face.
  constexpr float painted = 9;  // from the tile's edge: more than the border is wide
  const auto face =
      Box({tile.min + Vec2{painted, painted}, tile.size - Vec2{painted, painted} * 2});
  const auto aroundFace = [&](auto shape) {
    return DistanceToEdge([=](float x, float y) { return std::max(shape(x, y), -face(x, y)); });
  };
  const Rect shadow{tile.min + Vec2{1, 3}, tile.size};
  brush.Fill(aroundFace(Box(shadow, /*radius=*/7)), Thin(ink, 0.45f), /*softness=*/5);
  brush.Fill(aroundFace(Box(tile, /*radius=*/7)), Darker(color, 0.6f));  // the contour
  const Rect withinContour{tile.min + Vec2{0.8f, 0.8f}, tile.size - Vec2{1.6f, 1.6f}};
  const Color bright = Mix(color, lightPaper, 0.5f), dim = Mix(color, lightPaper, 0.1f);
  brush.Fill(aroundFace(Box(withinContour, /*radius=*/6)),
             Downwards(tile, bright, dim, /*stains=*/0));
}

// Paints a dark tile. Its quality is seen from the border and from a glow that rises from below.
// The two highest qualities also have gold on the corners.
void PaintTile(Brush& brush, std::string_view quality) {
  const Color color = PigmentOf(quality);
  const Rect tile = MiddleSquare(brush, tileMargin), face = MiddleSquare(brush, faceMargin);
  PaintBorder(brush, tile, color);
  const auto shape = Rough(Box(face, /*radius=*/4), 0.4f, /*seed=*/2);
  const Color middle = Mix(Rgb(0x6a594a), Mix(color, lightPaper, 0.4f), 0.4f);  // behind the thing
  const Color edge = Rgb(0x211916);
  brush.Fill(shape, Outwards(face.Center(), /*radius=*/0.6f * face.size.x, middle, edge));
  const Rect lowerPart{face.min + Vec2{0, 0.6f * face.size.y}, {face.size.x, 0.4f * face.size.y}};
  brush.FillWithin(lowerPart, shape,
                   Downwards(lowerPart, Thin(color, 0), Thin(color, 0.5f), /*stains=*/0));
  const bool isHighest = quality.starts_with('7') || quality.starts_with('8');
  if (isHighest) PaintGoldCorners(brush, tile);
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
    PaintTile(first, quality);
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
  const Rect wall = brush.Whole(faceMargin);
  PaintBorder(brush, brush.Whole(tileMargin), color);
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
  const Rect wall = brush.Whole(faceMargin);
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
