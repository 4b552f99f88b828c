#include "theme/Tile.h"

#include <map>
#include <mutex>
#include <tuple>

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// Returns the square in the middle of the picture, without a margin around it.
Rect Square(const Brush& brush, float margin) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y) - 2 * margin;
  return {(size - Vec2{side, side}) * 0.5f, {side, side}};
}

constexpr Color darkest = Rgb(0x0c0807);  // of shadows on a tile
constexpr float faceMargin = 6.6f;        // around the part of a tile that is inside its border

// Paints a small piece of gold on each corner of a tile.
void PaintGoldCorners(Brush& brush, Rect tile) {
  constexpr float arm = 9, width = 2.8f;
  constexpr Color bright = Rgb(0xf0d07a);
  for (const bool isLeft : {true, false})
    for (const bool isUpper : {true, false}) {
      const Vec2 corner{isLeft ? tile.min.x + 3 : tile.Max().x - 3,
                        isUpper ? tile.min.y + 3 : tile.Max().y - 3};
      const Vec2 across = corner + Vec2{isLeft ? arm : -arm, 0};
      const Vec2 down = corner + Vec2{0, isUpper ? arm : -arm};
      for (const auto& [thickness, color] :
           {std::pair{width + 2, Darker(gold, 0.75f)}, std::pair{width, bright}}) {
        brush.Fill(Line(corner, across, thickness), color);
        brush.Fill(Line(corner, down, thickness), color);
      }
    }
}

// Paints the border of a tile and its shadow. The border is brighter above, where the light is.
void PaintBorder(Brush& brush, Rect tile, Color color) {
  const Color bright = Mix(color, lightPaper, 0.5f), dim = Mix(color, lightPaper, 0.1f);
  const auto hidden = Box({tile.min + Vec2{9, 9}, tile.size - Vec2{18, 18}});  // by the ground
  const auto around = [&](auto shape) {
    return TrueDistance([=](float x, float y) { return std::max(shape(x, y), -hidden(x, y)); });
  };
  brush.Fill(around(Box({tile.min + Vec2{1, 3}, tile.size}, 7)), Thin(ink, 0.45f), 5);
  brush.Fill(around(Box(tile, 7)), Darker(color, 0.6f));
  const Rect border{tile.min + Vec2{0.8f, 0.8f}, tile.size - Vec2{1.6f, 1.6f}};
  brush.Fill(around(Box(border, 6)), Interpolated([=](float x, float y) {
               const float across = (x - tile.min.x) / tile.size.x;
               const float down = (y - tile.min.y) / tile.size.y;
               return Mix(bright, dim, 0.4f * across + 0.8f * down);
             }));
}

// Paints a dark tile. Its quality is seen from the border and from a glow that rises from below.
// The two highest qualities also have gold on the corners.
void PaintTile(Brush& brush, std::string_view quality) {
  constexpr Color middle = Rgb(0x6a594a), edge = Rgb(0x241c18);
  const Color color = PigmentOf(quality);
  const Rect tile = Square(brush, 3), face = Square(brush, faceMargin);
  PaintBorder(brush, tile, color);
  brush.Fill(Rough(Box(face, 4), 0.4f, 2), Interpolated([=](float x, float y) {
               const Vec2 away = Vec2{x, y} - face.Center();
               const float dark = 1.5f * std::hypot(away.x, away.y) / face.size.x;
               const Color ground = Mix(middle, edge, dark + 0.2f * Cloud(x / 22, y / 22, 7));
               const float glow = 1.4f * (y - face.min.y) / face.size.y - 0.85f;
               return Mix(ground, color, std::min(glow, 0.45f));
             }));
  if (quality.starts_with('7') || quality.starts_with('8')) PaintGoldCorners(brush, tile);
}

// Paints an empty tile. A bag shows sixty at once, so each kind is kept after its first time.
void PaintKeptTile(Brush& brush, std::string_view quality) {
  static std::mutex mutex;  // several threads paint pictures
  static std::map<std::tuple<std::string, int, int, float>, Bitmap> tiles;
  constexpr size_t most = 40;
  const auto [width, height] = brush.Pixels();
  const std::tuple kind{std::string(quality.substr(0, 1)), width, height, brush.PixelsPerUnit()};
  const std::lock_guard lock(mutex);
  if (tiles.size() == most && !tiles.contains(kind)) tiles.clear();
  const auto [tile, isNew] = tiles.try_emplace(kind, width, height);
  if (isNew) {
    Brush first(tile->second, brush.PixelsPerUnit());
    PaintTile(first, quality);
  }
  brush.Copy(tile->second);
}

// Returns how much of the area around a pixel is covered, from 0 to 1.
float CoverAround(const Bitmap& picture, int x, int y, int reach) {
  const int step = std::max(1, reach / 2);
  int sum = 0, count = 0;
  for (int row = y - reach; row <= y + reach; row += step)
    for (int column = x - reach; column <= x + reach; column += step, ++count)
      if (row >= 0 && row < picture.height && column >= 0 && column < picture.width)
        sum += picture.pixels[row * picture.width + column].a;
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

// Paints a niche of a cabinet with a wooden board at its foot. The light in it and the border have
// the colour of the quality.
void PaintNiche(Brush& brush, std::string_view quality) {
  const Color color = PigmentOf(quality);
  const Rect wall = brush.Whole(faceMargin);
  PaintBorder(brush, brush.Whole(3), color);
  brush.Fill(Rough(Box(wall, 4), 0.4f, 2), Interpolated([=](float x, float y) {
               const Vec2 away = Vec2{x, y} - wall.Center();
               const float dark = std::hypot(1.7f * away.x / wall.size.x, away.y / wall.size.y);
               const float clouds = 0.2f * Cloud(4 * x / wall.size.y, 5 * y / wall.size.y, 7);
               return Mix(Mix(color, lightPaper, 0.3f), Rgb(0x2a201b),
                          0.12f + 0.95f * dark + clouds);
             }));
  const Rect board{{wall.min.x, wall.Max().y - boardHeight}, {wall.size.x, boardHeight}};
  brush.Fill(Box({board.min - Vec2{0, 5}, {board.size.x, 6}}), Thin(darkest, 0.5f), 5);
  brush.Fill(Box(board, 2), Interpolated([=](float x, float y) {
               const float grain = 0.35f * Cloud(x / 60, y / 2.5f, 12);
               return Mix(Rgb(0x5a4030), Rgb(0x33231b), (y - board.min.y) / boardHeight + grain);
             }));
  brush.Fill(Box({board.min, {board.size.x, 2}}), Rgb(0x94714f));  // the light on its edge
}

// Puts a picture of a thing onto a tile. A faint light surrounds the thing, so that its dark
// contour is seen, and it casts a soft shadow to the lower right.
void LayOnTile(Brush& brush, Rect face, Bitmap thing, Color light) {
  const float scale = brush.PixelsPerUnit();
  const float away = face.size.y * 0.05f;
  const int reach = static_cast<int>(away * scale);
  const auto shadow = [&](float x, float y) {
    const Vec2 caster = Vec2{x - 0.6f * away, y - away} * scale;
    const int column = static_cast<int>(caster.x), row = static_cast<int>(caster.y);
    const float dark = CoverAround(thing, column, row, reach);
    const float bright =
        CoverAround(thing, static_cast<int>(x * scale), static_cast<int>(y * scale), 2 * reach);
    return Thin(Mix(light, darkest, dark), std::max(0.8f * dark, 0.7f * bright));
  };
  for (Color& pixel : thing.pixels)
    if (pixel.a > 0) pixel = Brighter(pixel);
  brush.LayWithShadow(thing, face, Interpolated(shadow));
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
  LayThing(brush, Square(brush, faceMargin), quality, paintThing);
}

void PaintOnShelf(Brush& brush, std::string_view quality,
                  const std::function<void(Brush& thing, Rect place)>& paintThing) {
  PaintNiche(brush, quality);
  const Vec2 size = brush.Size();
  constexpr float least = 13, belowEdge = 1;
  const float foot = size.y - faceMargin - boardHeight + belowEdge;
  const float side = std::min(foot - least, 0.52f * size.x);
  const Rect place{{(size.x - side) / 2, foot - side}, {side, side}};
  const Rect wall = brush.Whole(faceMargin);
  const float reach = 0.3f * side;  // of the light around the thing
  const Rect lit{{place.min.x - reach, wall.min.y}, {side + 2 * reach, wall.size.y}};
  LayThing(brush, lit, quality, [&](Brush& thing) { paintThing(thing, place); });
}
