#include "theme/Tile.h"

#include <fmt/format.h>

#include <map>
#include <mutex>
#include <tuple>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Mask.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

constexpr Color darkest = Rgb(0x0c0807);  // of shadows on a tile
constexpr float tileMargin = 3;           // around the border of a tile
constexpr float innerMargin = 5.2f;       // around what is inside the border

// The colours behind a thing: those of the ground, of the light in its middle, and of its rim.
struct TileColors {
  Color ground, light, rim;
};
// One for each quality, from common to legendary. The first is for no quality. All are muted, so
// that the things themselves are the brightest, but better ones are a little stronger.
constexpr TileColors tileColors[] = {
    {Rgb(0x332c28), Rgb(0x6a6057), Rgb(0x7d7164)}, {Rgb(0x352f2b), Rgb(0x736960), Rgb(0x968a7c)},
    {Rgb(0x1c2937), Rgb(0x46607a), Rgb(0x5a86ae)}, {Rgb(0x1d3026), Rgb(0x496a56), Rgb(0x5f9878)},
    {Rgb(0x2c2337), Rgb(0x614f79), Rgb(0x9272b2)}, {Rgb(0x4a2b12), Rgb(0xa06c30), Rgb(0xdc983e)},
    {Rgb(0x421513), Rgb(0x933c2d), Rgb(0xcc5542)}, {Rgb(0x46320f), Rgb(0xb28a36), Rgb(0xecc25a)},
    {Rgb(0x44142c), Rgb(0x9e406a), Rgb(0xe0709e)}};

// Paints the border of a tile: brighter above, where the light is, with a thin dark line around it
// and a shadow.
void PaintBorder(Brush& brush, Rect tile, Color color) {
  PaintShadow(brush, tile, /*radius=*/7, WithOpacity(ink, 0.45f));
  brush.Fill(Box(tile, /*radius=*/7), Downwards(tile, Mix(color, lightPaper, 0.5f), color));
  brush.Fill(Outline(Box(tile, /*radius=*/7), /*width=*/1.2f), Darker(color, 0.6f));
}

// Paints an empty tile in the colours of a quality, which is a digit such as "4".
void PaintEmptyTile(Brush& brush, std::string_view quality) {
  const TileColors& colors = tileColors[QualityOf(quality)];
  Inks inks{
      {"ground", InkOf(colors.ground)}, {"light", InkOf(colors.light)}, {"rim", InkOf(colors.rim)}};
  // Some ornaments of the drawing are only painted if there is a colour called rank2, rank3 and so
  // on. So better tiles have more of them.
  for (int rank = 2; rank <= QualityOf(quality); ++rank)
    inks.emplace(fmt::format("rank{}", rank), "gold");
  PaintDrawing(brush, "items/tile", brush.Whole(), inks);
}

// Paints an empty tile, but each kind only once. From then on, it copies the kept picture, since a
// bag shows sixty tiles at once.
void CopyEmptyTile(Brush& brush, std::string_view quality) {
  static std::mutex mutex;  // since several threads paint pictures
  static std::map<std::tuple<int, int, int, float>, Bitmap> tiles;
  const auto [width, height] = brush.Pixels();
  const std::tuple kind{QualityOf(quality), width, height, brush.PixelsPerUnit()};
  const std::lock_guard lock(mutex);
  constexpr size_t mostKept = 40;  // When there are so many, all are deleted to save memory.
  if (tiles.size() == mostKept && !tiles.contains(kind)) tiles.clear();
  const auto [tile, isNew] = tiles.try_emplace(kind, width, height);
  if (isNew) {
    Brush painter(tile->second, brush.PixelsPerUnit());
    PaintEmptyTile(painter, quality);
  }
  brush.Copy(tile->second);
}

constexpr float boardHeight = 24, leastSpaceAbove = 13;  // below and above a thing in a niche

// Paints the wooden board at the foot of a niche, with a shadow above it and a light on its edge.
void PaintBoard(Brush& brush, Rect board) {
  const float width = board.size.x;
  brush.Fill(Box({board.min - Vec2{0, 5}, {width, 6}}), WithOpacity(darkest, 0.5f), /*softness=*/5);
  brush.Fill(Box(board, /*radius=*/2), Downwards(board, Rgb(0x5a4030), Rgb(0x33231b)));
  brush.Fill(Box({board.min, {width, 2}}), Rgb(0x94714f));
}

// Paints a line of gold within the border of a niche, and its shine on the wall.
void PaintGoldenRim(Brush& brush) {
  const auto rim = Box(brush.WithinMargin(innerMargin), /*radius=*/4);
  brush.Fill(Outline(rim, /*width=*/1), WithOpacity(Rgb(0xf2b64e), 0.55f), /*softness=*/9);
  brush.Fill(Outline(rim, /*width=*/1.6f), Rgb(0xeebc5c));
}

// Paints an empty niche of a cabinet, with a board at its foot. `quality` is that of the thing that
// will stand there, such as "4", and decides the colour of the border. The wall is brightest in its
// middle. In daylight, it also has the colour of the quality there. In lamplight, it is golden, and
// a golden line runs along the border.
void PaintNiche(Brush& brush, std::string_view quality, Light light) {
  const TileColors& colors = tileColors[QualityOf(quality)];
  const Rect wall = brush.WithinMargin(innerMargin);
  constexpr Color golden = Rgb(0xffc75c);
  const Color middle = light == Light::Lamplight ? golden : colors.light;
  PaintBorder(brush, brush.WithinMargin(tileMargin), colors.rim);
  brush.Fill(Rough(Box(wall, /*radius=*/4), /*height=*/0.4f),
             Outwards(wall.Center(), /*radius=*/0.75f * wall.size.x, middle, colors.ground));
  PaintBoard(brush, {{wall.min.x, wall.Max().y - boardHeight}, {wall.size.x, boardHeight}});
  if (light == Light::Lamplight) PaintGoldenRim(brush);
}

// Paints the soft shadow of a thing on the wall behind it. It has the shape of the thing, but lies
// a little to the right, and lower.
void PaintShadowOnWall(Brush& brush, const Layer& thing, Rect wall) {
  constexpr Vec2 toShadow{6, 4};  // from each point of the thing
  const float pixelsPerUnit = brush.PixelsPerUnit();
  const auto [width, height] = brush.Pixels();
  Mask shadow(/*left=*/0, /*top=*/0, width, height);  // says how dark each pixel is, from 0 to 1
  shadow.CoverWhere([&](int column, int row) {
    const Vec2 place = Vec2{column + 0.5f, row + 0.5f} * (1 / pixelsPerUnit);
    return thing.OpacityAt(place - toShadow) > 0.85f;  // a glow throws no shadow
  });
  shadow.Blur(/*radius=*/4 * pixelsPerUnit);
  brush.FillRect(wall, [&](float x, float y) {
    const Vec2 pixel = Vec2{x, y} * pixelsPerUnit;
    const float darkness = shadow.At(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
    return WithOpacity(darkest, 0.5f * darkness);
  });
}

}  // namespace

void PaintOnTile(Brush& brush, std::string_view quality,
                 const std::function<void(Brush& brush)>& paintThing) {
  CopyEmptyTile(brush, quality);
  paintThing(brush);
  brush.Brighten();
}

// Paints a picture in a frame of this colour, with a dark line on both sides of the frame. To do
// so, it fills boxes on top of each other, each a little smaller than the one below.
void PaintInFrame(Brush& brush, Color color,
                  const std::function<void(Brush& brush, Rect place)>& paintPicture) {
  const Rect frame = brush.WithinMargin(2), inside = brush.WithinMargin(6);
  Layer picture(brush);
  Brush onPicture = picture.Painter();
  paintPicture(onPicture, inside);
  PaintShadow(brush, frame, /*radius=*/6, WithOpacity(ink, 0.45f));
  brush.Fill(Box(frame, /*radius=*/6), Darker(color, 0.6f));
  brush.Fill(Box(brush.WithinMargin(3), /*radius=*/5),
             Downwards(frame, Mix(color, paper, 0.5f), color));
  brush.Fill(Box(brush.WithinMargin(5.2f), /*radius=*/3.5f), Darker(color, 0.6f));
  brush.Fill(Box(inside, /*radius=*/3), [&](float x, float y) { return picture.At({x, y}); });
}

// Paints a niche with a board at its foot, and a thing that stands on the board. `paintThing`
// paints it into a square. The niche's border has the colour of the quality, which is a digit such
// as "4".
void PaintOnShelf(Brush& brush, std::string_view quality, Light light,
                  const std::function<void(Brush& brush, Rect place)>& paintThing) {
  PaintNiche(brush, quality, light);
  const Rect wall = brush.WithinMargin(innerMargin);
  const float foot = wall.Max().y - boardHeight + 1;  // of the thing, a little behind the edge
  const float side = std::min(foot - leastSpaceAbove, 0.52f * brush.Size().x);
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  paintThing(onLayer, SquareAround({wall.Center().x, foot - side / 2}, side));
  PaintShadowOnWall(brush, layer, {wall.min, {wall.size.x, foot - wall.min.y}});
  brush.Fill(Everywhere(), [&](float x, float y) { return layer.At({x, y}); });
  brush.Brighten();
}

MoonlightColors MoonlightOf(std::string_view quality) {
  // For no quality, white, blue, green, violet and orange. Even better ones look like orange ones.
  constexpr MoonlightColors colors[] = {
      {Rgb(0x1a2a36), Rgb(0x4a7488), Rgb(0xb4d8da)}, {Rgb(0x1a2a36), Rgb(0x4a7488), Rgb(0xb4d8da)},
      {Rgb(0x1a2a36), Rgb(0x4a7488), Rgb(0xb4d8da)}, {Rgb(0x182a22), Rgb(0x447a62), Rgb(0xb4dcba)},
      {Rgb(0x282134), Rgb(0x6a5a8c), Rgb(0xcdbce2)}, {Rgb(0x36201d), Rgb(0x94594a), Rgb(0xecbc9a)}};
  return colors[std::min<size_t>(QualityOf(quality), std::size(colors) - 1)];
}

// Paints an alcove in a cabinet, with a floor, and a round window through which the moon shines.
// Its light has the colour of the quality, a digit. `paintThing` paints what stands there into a
// square.
void PaintInAlcove(Brush& brush, std::string_view quality,
                   const std::function<void(Brush& brush, Rect place)>& paintThing) {
  const MoonlightColors colors = MoonlightOf(quality);
  const Rect frame = brush.WithinMargin(tileMargin), wall = brush.WithinMargin(innerMargin);
  PaintBorder(brush, frame, Darker(colors.moon, 0.3f));
  Layer alcove(brush);
  Brush onAlcove = alcove.Painter();
  // The drawing only shows the lattices beside its window if there is a colour called "lattices".
  const bool hasRoomForLattices = wall.size.x > 1.55f * wall.size.y;
  Inks inks{
      {"wall", InkOf(colors.wall)}, {"moon", InkOf(colors.moon)}, {"shine", InkOf(colors.shine)}};
  if (hasRoomForLattices) inks.emplace("lattices", "bronze");
  PaintDrawing(onAlcove, "places/alcove", wall, inks);
  constexpr float floorHeight = 0.15f;  // of the wall's height
  constexpr float spaceAbove = 9;
  const float foot = wall.Max().y - floorHeight * wall.size.y;
  const float side = std::min(foot - wall.min.y - spaceAbove, 0.8f * wall.size.x);
  paintThing(onAlcove, SquareAround({wall.Center().x, foot - side / 2}, side));
  const auto opening = Box(wall, /*radius=*/4);
  brush.Fill(opening, [&](float x, float y) { return alcove.At({x, y}); });
  // A soft shadow along the edge makes the alcove look deep.
  brush.Fill(Outline(opening, /*width=*/1), WithOpacity(darkest, 0.7f), /*softness=*/7);
}

Rect PlaceOfTreasure(Rect place) {
  const float foot = place.Max().y, side = std::min(1.42f * place.size.x, foot - leastSpaceAbove);
  return SquareAround({place.Center().x, foot - side / 2}, side);
}
