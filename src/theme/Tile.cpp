#include "theme/Tile.h"

#include <map>
#include <mutex>
#include <tuple>

#include "theme/Brush.h"
#include "theme/Palette.h"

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
  brush.Fill(aroundFace(Box(withinContour, /*radius=*/6)), Interpolated([=](float x, float y) {
               const Vec2 fromCorner = Vec2{x, y} - tile.min;
               const float right = fromCorner.x / tile.size.x, down = fromCorner.y / tile.size.y;
               return Mix(bright, dim, std::clamp(0.4f * right + 0.8f * down, 0.0f, 1.0f));
             }));
}

// Paints a dark tile. Its quality is seen from the border and from a glow that rises from below.
// The two highest qualities also have gold on the corners.
void PaintTile(Brush& brush, std::string_view quality) {
  const Color color = PigmentOf(quality);
  const Rect tile = MiddleSquare(brush, tileMargin), face = MiddleSquare(brush, faceMargin);
  PaintBorder(brush, tile, color);
  const auto ground = [=](float x, float y) {
    constexpr Color middle = Rgb(0x6a594a), edge = Rgb(0x241c18);
    const Vec2 way = (Vec2{x, y} - face.Center()) * (1 / face.size.x);
    const float stains = 0.2f * Cloud(x / 22, y / 22, /*seed=*/7);
    const float dark = std::clamp(1.5f * std::hypot(way.x, way.y) + stains, 0.0f, 1.0f);
    const Color stone = Mix(middle, edge, dark);
    const float down = (y - face.min.y) / face.size.y;
    const float glow = std::clamp(1.4f * down - 0.85f, 0.0f, 0.45f);  // only in the lower part
    return Mix(stone, color, glow);
  };
  brush.Fill(Rough(Box(face, /*radius=*/4), 0.4f, /*seed=*/2), Interpolated(ground));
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

// Returns how much of the area around a pixel is covered, from 0 to 1. The area reaches that far to
// each side. Only about 25 of its pixels are looked at, which saves time.
float CoverAround(const Bitmap& picture, int x, int y, int reach) {
  const int step = std::max(1, reach / 2);
  int sum = 0, count = 0;
  for (int row = y - reach; row <= y + reach; row += step)
    for (int column = x - reach; column <= x + reach; column += step) {
      ++count;
      const bool isInPicture =
          row >= 0 && row < picture.height && column >= 0 && column < picture.width;
      if (isInPicture) sum += picture.pixels[row * picture.width + column].a;
    }
  return static_cast<float>(sum) / static_cast<float>(255 * count);
}

// Brightens the colours between black and white, because small things on a dark ground look dull.
Color Brighter(Color color) {
  const auto brighter = [](uint8_t part) {
    return static_cast<uint8_t>(part + (255 - part) * part / 700);
  };
  return {brighter(color.r), brighter(color.g), brighter(color.b), color.a};
}

constexpr float boardHeight = 24;

// Paints the wooden board at the foot of a niche, with a shadow above it and a light on its edge.
void PaintBoard(Brush& brush, Rect board) {
  const float width = board.size.x;
  brush.Fill(Box({board.min - Vec2{0, 5}, {width, 6}}), Thin(darkest, 0.5f), /*softness=*/5);
  brush.Fill(Box(board, /*radius=*/2), Interpolated([=](float x, float y) {
               const float down = (y - board.min.y) / board.size.y;
               const float grain = 0.35f * Cloud(x / 60, y / 2.5f, /*seed=*/12);
               return Mix(Rgb(0x5a4030), Rgb(0x33231b), std::clamp(down + grain, 0.0f, 1.0f));
             }));
  brush.Fill(Box({board.min, {width, 2}}), Rgb(0x94714f));
}

// Paints a niche of a cabinet. The light in it and the border have the colour of the quality.
void PaintNiche(Brush& brush, std::string_view quality) {
  const Color color = PigmentOf(quality);
  const Rect wall = brush.Whole(faceMargin);
  PaintBorder(brush, brush.Whole(tileMargin), color);
  const auto lit = [=](float x, float y) {  // brightest in the middle, and darkest at the sides
    const Vec2 way = Vec2{x, y} - wall.Center();
    const float away = std::hypot(1.7f * way.x / wall.size.x, way.y / wall.size.y);
    const float clouds = 0.2f * Cloud(4 * x / wall.size.y, 5 * y / wall.size.y, /*seed=*/7);
    const float dark = std::clamp(0.12f + 0.95f * away + clouds, 0.0f, 1.0f);
    return Mix(Mix(color, lightPaper, 0.3f), Rgb(0x2a201b), dark);
  };
  brush.Fill(Rough(Box(wall, /*radius=*/4), 0.4f, /*seed=*/2), Interpolated(lit));
  PaintBoard(brush, {{wall.min.x, wall.Max().y - boardHeight}, {wall.size.x, boardHeight}});
}

// Puts a picture of a thing onto a tile. Its picture is as large as the whole tile. A faint
// light surrounds the thing, so that its dark contour is seen, and it casts a soft shadow to the
// lower right.
void LayOnTile(Brush& brush, Rect face, Bitmap thing, Color light) {
  const float pixelsPerUnit = brush.PixelsPerUnit();
  const float depth = face.size.y * 0.05f;  // how far the shadow is from the thing
  const int softness = static_cast<int>(depth * pixelsPerUnit);
  const auto coverAround = [&](Vec2 place, int reach) {
    const Vec2 pixel = place * pixelsPerUnit;
    return CoverAround(thing, static_cast<int>(pixel.x), static_cast<int>(pixel.y), reach);
  };
  const auto lightAndShadow = [&](float x, float y) {
    // A place is in the shadow if the thing is at its upper left.
    const float dark = coverAround(Vec2{x, y} - Vec2{0.6f, 1} * depth, softness);
    const float bright = coverAround({x, y}, 2 * softness);
    return Thin(Mix(light, darkest, dark), std::max(0.8f * dark, 0.7f * bright));
  };
  for (Color& pixel : thing.pixels)
    if (pixel.a > 0) pixel = Brighter(pixel);
  brush.LayWithShadow(thing, face, Interpolated(lightAndShadow));
}

// Lets `paintThing` paint on an empty picture, and lays this on what is painted already.
void LayThing(Brush& brush, Rect face, std::string_view quality,
              const std::function<void(Brush& thing)>& paintThing) {
  const auto [width, height] = brush.Pixels();
  Bitmap thing(width, height);
  Brush own(thing, brush.PixelsPerUnit());
  paintThing(own);
  LayOnTile(brush, face, std::move(thing), Mix(PigmentOf(quality), lightPaper, 0.4f));
}

}  // namespace

void PaintOnTile(Brush& brush, std::string_view quality,
                 const std::function<void(Brush& thing)>& paintThing) {
  PaintKeptTile(brush, quality);
  LayThing(brush, MiddleSquare(brush, faceMargin), quality, paintThing);
}

void PaintOnShelf(Brush& brush, std::string_view quality,
                  const std::function<void(Brush& thing, Rect place)>& paintThing) {
  PaintNiche(brush, quality);
  const Rect wall = brush.Whole(faceMargin);
  constexpr float leastSpaceAbove = 13, belowEdge = 1;  // things stand a little behind the edge
  const float foot = wall.Max().y - boardHeight + belowEdge;
  const float side = std::min(foot - leastSpaceAbove, 0.52f * brush.Size().x);
  const Rect place = SquareAround({wall.Center().x, foot - side / 2}, side);
  const float reach = 0.3f * side;  // of the light around the thing
  const Rect lit{{place.min.x - reach, wall.min.y}, {side + 2 * reach, wall.size.y}};
  LayThing(brush, lit, quality, [&](Brush& thing) { paintThing(thing, place); });
}
