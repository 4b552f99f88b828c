#include "theme/Tile.h"

#include <fmt/format.h>

#include <map>
#include <mutex>
#include <tuple>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Mask.h"
#include "theme/NameList.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

constexpr Color darkest = Rgb(0x0c0807);   // of shadows on a tile
constexpr Color quietRim = Rgb(0x5d5348);  // of what isn't the player's
constexpr float tileMargin = 3;            // around the border of a tile
constexpr float innerMargin = 5.2f;        // around what is inside the border

// The colours behind a thing: those of the ground, of the light in its middle, and of its rim.
struct TileColors {
  Color ground, light, rim;
};
// One for each quality, from common to legendary. The first is for no quality. The grounds are
// dark and the lights greyish, so that things of the same colour are clear on them. From orange on,
// the rims shine. Orange is reddish and yellow is pale, so that one never takes them for another.
constexpr TileColors tileColors[] = {
    {Rgb(0x2c2927), Rgb(0x77726b), Rgb(0x5f574f)}, {Rgb(0x33302e), Rgb(0x8b867f), Rgb(0x8a8275)},
    {Rgb(0x1a2632), Rgb(0x5c7c96), Rgb(0x4d7c9f)}, {Rgb(0x182a21), Rgb(0x588470), Rgb(0x44896a)},
    {Rgb(0x241932), Rgb(0x7a6698), Rgb(0x8a64b8)}, {Rgb(0x3c1606), Rgb(0xb87036), Rgb(0xf68e2c)},
    {Rgb(0x3a090c), Rgb(0x984a40), Rgb(0xe8432f)}, {Rgb(0x2e1806), Rgb(0xa07030), Rgb(0xfcd248)},
    {Rgb(0x2e0a22), Rgb(0x8c4670), Rgb(0xf060a0)}};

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
  Options options{{"ground", HexOf(colors.ground)},
                  {"light", HexOf(colors.light)},
                  {"rim", HexOf(colors.rim)},
                  {"foot", HexOf(Darker(colors.rim, 0.28f))}};  // the rim's lower end
  // Some parts of the drawing are only painted if there is a colour called rank2, rank3 and so on.
  // So better tiles have broader rims, and the best have ornate corners.
  for (int rank = 2; rank <= QualityOf(quality); ++rank)
    options.emplace(fmt::format("rank{}", rank), "gold");
  PaintDrawing(brush, "items/tile", brush.Whole(), options);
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

constexpr float leastSpaceAbove = 8;  // above a thing in a niche
constexpr float heightOfBoard = 24;   // on which a thing stands, with room for its name
constexpr float depthOfShelf = 12;    // of the board's upper side, which is seen on shelves

// Returns how high above the lower end of its niche a treasure stands.
float HeightOf(StandsOn ground) {
  constexpr float heightOfStars = 21, middleOfFloor = 16;
  switch (ground) {
    case StandsOn::Floor:
      return middleOfFloor;
    case StandsOn::Board:
      return heightOfBoard;
    case StandsOn::BoardWithStars:
      return heightOfBoard + heightOfStars;
  }
  return 0;
}

// Paints the wooden board at the foot of a niche, with a shadow above it and a light on its edge.
void PaintBoard(Brush& brush, Rect board) {
  const float width = board.size.x;
  brush.Fill(Box({board.min - Vec2{0, 5}, {width, 6}}), WithOpacity(darkest, 0.5f), /*softness=*/5);
  brush.Fill(Box(board, /*radius=*/2), Downwards(board, Rgb(0x5a4030), Rgb(0x33231b)));
  brush.Fill(Box({board.min, {width, 2}}), Rgb(0x94714f));
}

// Paints the upper side of a board, on which an article stands. It is seen a little from above.
void PaintTopOfShelf(Brush& brush, Rect board) {
  const Rect top{board.min - Vec2{0, depthOfShelf}, {board.size.x, depthOfShelf}};
  brush.Fill(Box(top), Downwards(top, Rgb(0x33231b), Rgb(0x7a5940)));
}

// Returns the lowest part of a niche, which is so high.
Rect FootOf(Rect niche, float height) {
  return {{niche.min.x, niche.Max().y - height}, {niche.size.x, height}};
}

// Returns the place of an article that stands on a shelf, in the middle of its upper side. If there
// is enough room above the shelf, it takes half of the picture's width.
Rect PlaceOnShelf(const Brush& brush) {
  const float edge = FootOf(brush.WithinMargin(innerMargin), heightOfBoard).min.y;
  const float foot = edge - depthOfShelf / 2;
  const float side = std::min(foot - leastSpaceAbove, 0.52f * brush.Size().x);
  return SquareAround({brush.Size().x / 2, foot - side / 2}, side);
}

// Paints a line of gold around the wall of a niche, and its shine on the wall.
void PaintGoldenRim(Brush& brush, Rect wall) {
  const auto rim = Box(wall, /*radius=*/4);
  brush.Fill(Outline(rim, /*width=*/1), WithOpacity(Rgb(0xf2b64e), 0.55f), /*softness=*/9);
  brush.Fill(Outline(rim, /*width=*/1.6f), Rgb(0xeebc5c));
}

// Paints the shelves behind an article of a shop, with a square niche for it in their middle. On
// them are things of its kind, such as ores for a stone. Their drawing is fitted into the niche,
// but goes on beyond both sides of it, and so covers the rest of the wall. `colors` are those of
// the article's quality.
void PaintShelves(Brush& brush, std::string_view article, Rect wall, const TileColors& colors) {
  // The caller paints the board on which the article stands over the lowest part of the wall.
  const float side = wall.size.y - heightOfBoard - depthOfShelf;
  const Rect niche{{wall.Center().x - side / 2, wall.min.y}, {side, side}};
  PaintWithin(brush, Box(wall, /*radius=*/4), [&](Brush& onWall) {
    Options options{{"ground", HexOf(colors.ground)},
                    {"light", HexOf(colors.light)},
                    {"rim", HexOf(colors.rim)}};
    // Half of all articles have the second look of their shelves, so that the cards of a shop
    // differ.
    const bool hasSecondLook = HashOf(article) % 2 == 1;
    if (hasSecondLook) options.emplace("second", switchedOn);
    const bool isKnownKind =
        PaintDrawingFromList(onWall, "shelves", article, niche, View::Whole, options);
    if (!isKnownKind)
      PaintDrawingFromList(onWall, "shelves", "others", niche, View::Whole, options);
  });
}

// Paints the golden wall behind a treasure, in the light of a lamp.
void PaintGoldenWall(Brush& brush, Rect wall, Color ground) {
  const Color dark = Mix(ground, Rgb(0x7c4a1e), 0.7f);
  brush.Fill(Rough(Box(wall, /*radius=*/4), /*height=*/0.4f),
             Outwards(wall.Center(), /*radius=*/0.75f * wall.size.x, Rgb(0xd09a52), dark));
}

// Paints a thing as a dark silhouette, in which its drawing is only faintly seen. A thin line of
// light lies on its edges above and on the left, and a soft glow behind it. Its steam is a faint
// light, too.
void PaintSilhouette(Brush& brush, const Layer& thing, Color light) {
  const Mask glow = thing.BlurredSolidShape(/*moved=*/{0, 0}, /*blur=*/10);
  brush.FillMask(glow, [=](int, int) { return WithOpacity(light, 0.35f); });
  // Dark lines of the drawing are still a little darker than its surfaces.
  const Color line = Mix(Rgb(0x14161b), light, 0.1f), surface = Mix(Rgb(0x3c424c), light, 0.38f);
  // Steam is less opaque than the thing, so it doesn't belong to this shape.
  const Mask shape = thing.BlurredSolidShape(/*moved=*/{0, 0}, /*blur=*/1);
  // The same shape a little further to the lower right. It leaves the edges uncovered that are
  // above and on the left, and these get the light.
  const Mask unlit = thing.BlurredSolidShape(/*moved=*/{1.2f, 1.2f}, /*blur=*/1);
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Color drawn = thing.At({x, y});
    if (drawn.a == 0) return drawn;
    const Vec2 pixel = Vec2{x, y} * brush.PixelsPerUnit();
    const Color dark = Mix(line, surface, SmoothStep(1.3f * BrightnessOf(drawn)));
    const float edgeLight = SmoothStep((0.75f - unlit.At(pixel)) / 0.4f);
    const Color solid = Mix(dark, light, edgeLight);
    // 1 for the thing itself, and 0 for steam. The factor is for the thing's edge, where the
    // blurred shape is weak, though the thing is solid.
    const float solidity = std::min(1.0f, 3 * shape.At(pixel));
    constexpr float opacityOfSteam = 0.45f;
    const float opacity = Between(opacityOfSteam, 1, solidity);
    return WithOpacity(Mix(light, solid, solidity), opacity * drawn.a / 255);
  });
}

// Paints the soft shadow of a thing on the wall behind it. It has the shape of the thing, but lies
// a little to the right, and lower.
void PaintShadowOnWall(Brush& brush, const Layer& thing, Rect wall) {
  const Mask shadow = thing.BlurredSolidShape(/*moved=*/{6, 4}, /*blur=*/4);
  brush.FillRect(wall, [&](float x, float y) {
    return WithOpacity(darkest, 0.5f * shadow.At(Vec2{x, y} * brush.PixelsPerUnit()));
  });
}

// Paints a narrow light around a thing on a tile, so that its shape is clear on any ground.
void PaintHalo(Brush& brush, const Layer& thing, Color light) {
  const Mask around = thing.BlurredSolidShape(/*moved=*/{0, 0}, /*blur=*/0.028f * brush.Size().x);
  brush.Tint(around, [light](Color below, float cover, int, int) {
    if (cover > 0.99f) return below;  // It is behind the thing.
    const float strength = std::min(0.9f, 1.6f * cover);
    return MixBytes(below, light, static_cast<int>(256 * strength));
  });
}

// Paints the light that a treasure sheds on the wall behind it: rays, and a glow along its outline.
void PaintAura(Brush& brush, const Layer& treasure, Rect wall) {
  const Rect rays = SquareAround(wall.Center(), /*side=*/wall.size.y - 8);  // nearly to the edges
  PaintWithin(brush, Box(wall), [&](Brush& light) {
    PaintDrawing(light, "places/radiance", rays);
    for (const float blur : {14.0f, 5.0f})  // a wide glow, and a stronger one near the treasure
      light.FillMask(treasure.BlurredSolidShape(/*moved=*/{0, 0}, blur),
                     [](int, int) { return WithOpacity(Rgb(0xfff4c8), 0.7f); });
  });
}

constexpr float floorDepth = 40;  // how much of a dark niche's height its floor takes

// Paints a dark niche in a narrow border, in which a thing will stand. The lowest part of it is its
// floor. Its wall shines a little in the middle, in the colours of the thing's quality.
void PaintDarkNiche(Brush& brush, const TileColors& colors) {
  const Rect niche = brush.WithinMargin(innerMargin);
  const float edge = niche.Max().y - floorDepth;  // between the wall and the floor
  const Rect floor{{niche.min.x, edge}, {niche.size.x, floorDepth}};
  const Color ground = Mix(colors.ground, Rgb(0x16202e), 0.5f);  // as at night
  const Color deepest = Darker(ground, 0.1f);
  const Color light = Mix(ground, MoreVivid(colors.rim), 0.85f);
  PaintBorder(brush, brush.WithinMargin(tileMargin), Mix(quietRim, colors.rim, 0.6f));
  PaintWithin(brush, Box(niche, /*radius=*/4), [&](Brush& wall) {
    const Vec2 middle{niche.Center().x, niche.min.y + 0.45f * niche.size.y};
    wall.Fill(Everywhere(), Outwards(middle, /*radius=*/0.6f * niche.size.x, light, deepest));
    wall.Fill(Box(floor), Downwards(floor, Mix(light, deepest, 0.5f), deepest));
    wall.DrawLine(floor.min, {floor.Max().x, edge}, /*width=*/1.2f, WithOpacity(darkest, 0.6f));
    // A soft shadow along the edge makes the niche look deep.
    wall.Fill(Outline(Box(niche, /*radius=*/4), /*width=*/1), WithOpacity(darkest, 0.6f),
              /*softness=*/9);
  });
}

}  // namespace

void PaintOnTile(Brush& brush, std::string_view quality,
                 const std::function<void(Brush& brush)>& paintThing) {
  CopyEmptyTile(brush, quality);
  Layer thing(brush);
  Brush onThing = thing.Painter();
  paintThing(onThing);
  const Color light = tileColors[QualityOf(quality)].light;
  PaintHalo(brush, thing, Mix(light, lightPaper, /*part=*/0.7f));
  thing.PutOn(brush);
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

// Paints an article of a shop in a niche. It stands on a board, before shelves with things of the
// same kind. `paintThing` paints it into a square. `words` are its quality, which decides the
// colour of the border, and its name, such as "4 御剑术".
void PaintOnShelf(Brush& brush, std::string_view words, const ThingPainter& paintThing) {
  const auto [quality, name] = SplitAtSpace(words);
  const TileColors& colors = tileColors[QualityOf(quality)];
  const Rect wall = brush.WithinMargin(innerMargin);
  PaintBorder(brush, brush.WithinMargin(tileMargin), colors.rim);
  PaintShelves(brush, name, wall, colors);
  const Rect board = FootOf(wall, heightOfBoard);
  PaintBoard(brush, board);
  PaintTopOfShelf(brush, board);
  const Rect place = PlaceOnShelf(brush);
  Layer thing(brush);
  Brush onThing = thing.Painter();
  paintThing(onThing, place);
  PaintShadowOnWall(brush, thing, {wall.min, {wall.size.x, wall.size.y - heightOfBoard}});
  const Vec2 foot{place.Center().x, place.Max().y};
  const auto shadowUnderThing = Oval(foot, /*half=*/{0.36f * place.size.x, 4});
  brush.Fill(shadowUnderThing, WithOpacity(darkest, 0.6f), /*softness=*/5);
  thing.PutOn(brush);
  brush.Brighten();  // as on tiles, so that an article has the same colours in a shop and in a bag
}

// Returns the rectangle that a thing covers, in parts of the square into which it is painted. To
// find it quickly, a tiny picture of the thing is enough. IsPainted() leaves out its glows.
static Rect ExtentOf(const ThingPainter& paintThing) {
  constexpr int side = 48;  // in pixels
  Bitmap sketch(side, side);
  Brush brush(sketch, /*pixelsPerUnit=*/1);
  paintThing(brush, brush.Whole());
  Vec2 first{side, side}, last{0, 0};
  for (float y = 0; y < side; ++y)
    for (float x = 0; x < side; ++x)
      if (brush.IsPainted({x, y})) {
        first = {std::min(first.x, x), std::min(first.y, y)};
        last = {std::max(last.x, x + 1), std::max(last.y, y + 1)};
      }
  const bool isEmpty = last.x <= first.x;
  if (isEmpty) return {{0, 0}, {1, 1}};
  return {first * (1.0f / side), (last - first) * (1.0f / side)};
}

// Returns the square in which a thing must be painted, so that it stands on the point `foot` and is
// as large as `sizeOfThing` allows. The square may be larger than that, since most drawings have
// empty margins.
Rect SquareForThing(const ThingPainter& paintThing, Vec2 foot, Vec2 sizeOfThing) {
  const Rect extent = ExtentOf(paintThing);     // of the thing, in parts of the square
  const float largest = 1.35f * sizeOfThing.y;  // or contours would look too thick
  const float side =
      std::min({sizeOfThing.x / extent.size.x, sizeOfThing.y / extent.size.y, largest});
  const Vec2 footInSquare{extent.Center().x, extent.Max().y};
  return {foot - footInSquare * side, {side, side}};
}

// Paints a treasure before a golden wall, in the light of a lamp. It may be so large that it covers
// a little of the niche's frame.
void PaintInGoldenNiche(Brush& brush, Rect niche, std::string_view quality, StandsOn ground,
                        const ThingPainter& paintThing) {
  const TileColors& colors = tileColors[QualityOf(quality)];
  const Rect wall = WithoutMargin(niche, {innerMargin, innerMargin});
  const Rect board = FootOf(wall, HeightOf(ground));
  PaintBorder(brush, WithoutMargin(niche, {tileMargin, tileMargin}), colors.rim);
  PaintGoldenWall(brush, wall, colors.ground);
  const Vec2 foot{wall.Center().x, board.min.y};
  const Vec2 sizeOfThing{0.92f * niche.size.x, 0.69f * niche.size.y};
  Layer thing(brush);
  Brush onThing = thing.Painter();
  paintThing(onThing, SquareForThing(paintThing, foot, sizeOfThing));
  PaintAura(brush, thing, {wall.min, {wall.size.x, board.min.y - wall.min.y}});
  PaintBoard(brush, board);
  PaintGoldenRim(brush, wall);
  thing.PutOn(brush);
  brush.Brighten();
}

// Paints a dark niche, whose wall has the colour of the quality, and a thing in it.
void PaintInDarkNiche(Brush& brush, std::string_view quality, StandsOn ground,
                      const ThingPainter& paintThing) {
  const Rect niche = brush.WithinMargin(innerMargin);
  const float footHeight = HeightOf(ground);
  const Vec2 foot{niche.Center().x, niche.Max().y - footHeight};
  const Vec2 sizeOfThing{0.84f * niche.size.x, foot.y - niche.min.y - leastSpaceAbove};
  const Rect place = SquareForThing(paintThing, foot, sizeOfThing);
  const TileColors& colors = tileColors[QualityOf(quality)];
  PaintDarkNiche(brush, colors);
  if (ground != StandsOn::Floor) PaintBoard(brush, FootOf(niche, footHeight));
  Layer thing(brush);
  Brush onThing = thing.Painter();
  paintThing(onThing, place);
  PaintWithin(brush, Box(niche, /*radius=*/4), [&](Brush& inside) {
    inside.Fill(Oval(foot - Vec2{0, 1}, /*half=*/{0.4f * niche.size.x, 4}),
                WithOpacity(darkest, 0.85f), /*softness=*/5);
    PaintSilhouette(inside, thing, /*light=*/Mix(MoreVivid(colors.rim), lightPaper, 0.4f));
  });
}
