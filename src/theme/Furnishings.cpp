#include "theme/Furnishings.h"

#include <fmt/format.h>

#include <sstream>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Tile.h"
#include "theme/Wash.h"

using namespace Palette;

// Returns how far the golden line of a card steps inwards at each corner. On a low card, there is
// no room for such steps, and the answer is 0.
static float StepOfCorners(const Brush& brush) {
  constexpr float leastHeightForSteps = 56;
  return brush.Size().y >= leastHeightForSteps ? 6 : 0;
}

// Paints a thin golden line around a card, at this distance from the edges of the picture. It
// makes a small step inwards at each corner. A low card has no room for that, and gets round ones.
static void PaintGoldenLine(Brush& brush, float toEdge) {
  const Color brightGold = WithOpacity(Rgb(0xd8b468), 0.8f);
  const Rect box = brush.WithinMargin(toEdge);
  const float step = StepOfCorners(brush);
  if (step > 0)
    brush.Fill(Outline(SteppedBox(box, step), /*width=*/1.1f), brightGold);
  else
    brush.Fill(Outline(Box(box, /*radius=*/3), /*width=*/1), brightGold);
}

constexpr float cardMargin = 3, cardRadius = 5;        // outside a card is room for its shadow
constexpr float goldenLineMargin = cardMargin + 3.5f;  // from the picture's edges to the line

// Returns the shape that the frame of a card leaves open for its picture. At each corner, it makes
// a small step inwards.
static auto OpeningOfFrame(const Brush& brush) {
  return SteppedBox(brush.WithinMargin(goldenLineMargin), StepOfCorners(brush));
}

// Paints a frame of dark lacquer around a picture, with a golden line along its inner edge.
void PaintFrame(Brush& brush) {
  const auto card = Box(brush.WithinMargin(cardMargin), cardRadius);
  const auto opening = OpeningOfFrame(brush);
  brush.Fill(WithHole(card, opening), Rgb(0x2f2621));
  brush.Fill(Outline(card, /*width=*/1.5f), Rgb(0x1c1512));
  PaintGoldenLine(brush, goldenLineMargin);
}

void PaintFramed(Brush& brush, const std::function<void(Brush& picture)>& paintPicture) {
  PaintWithin(brush, ShapeWithinFrame(brush.Whole()), paintPicture);
  PaintFrame(brush);
}

// Paints a card of paper in such a frame. The colours are those of its upper and its lower edge.
static void PaintFramedPaper(Brush& brush, Color above, Color below) {
  const Rect card = brush.WithinMargin(cardMargin);
  PaintShadow(brush, card, cardRadius, WithOpacity(ink, 0.35f));
  brush.Fill(Box(card, cardRadius), Downwards(card, above, below));
  PaintFrame(brush);
}

void PaintPaperCard(Brush& brush) {
  PaintFramedPaper(brush, /*above=*/Rgb(0xfdf7e8), /*below=*/Rgb(0xf1e4c6));
}

void PaintWarmPaperCard(Brush& brush) {
  PaintFramedPaper(brush, /*above=*/Rgb(0xfff2d2), /*below=*/Rgb(0xf6daa4));
}

// Paints a broad frame of gold around the chosen one of several framed pictures. It shines onto the
// edges of the picture.
void PaintChosenFrame(Brush& brush) {
  const Rect frame = brush.WithinMargin(1);
  const auto outside = Box(frame, cardRadius + 1);
  const auto opening = OpeningOfFrame(brush);
  const Color glow = WithOpacity(Rgb(0xffc850), 0.8f);
  brush.Fill(Outline(opening, /*width=*/2), glow, /*softness=*/9);
  brush.Fill(WithHole(outside, opening),
             Downwards(frame, /*above=*/Rgb(0xffeeb0), /*below=*/Rgb(0xe6a838)));
  // Both edges of the gold have a dark line.
  brush.Fill(Outline(outside, /*width=*/1.4f), Rgb(0x4a2f10));
  brush.Fill(Outline(opening, /*width=*/1.2f), Rgb(0x5a3a14));
}

void PaintWarmRim(Brush& brush) {
  const auto card = Box(brush.WithinMargin(cardMargin), cardRadius);
  const auto opening = OpeningOfFrame(brush);
  brush.Fill(WithHole(card, opening), Rgb(0xa8632c));
  brush.Fill(Outline(card, /*width=*/1.5f), Rgb(0x5a2410));
  brush.Fill(Outline(opening, /*width=*/1.2f), Rgb(0xffe0a0));
}

// Paints a lacquered card with a shadow, a dark edge and a golden line. Its colour changes from the
// upper edge to the lower one, with faint stains.
static void PaintLacquer(Brush& brush, Color above, Color below) {
  const Rect card = brush.WithinMargin(cardMargin);
  const float radius = std::min(cardRadius, card.size.y / 2);
  PaintShadow(brush, card, radius, WithOpacity(ink, 0.45f));
  brush.Fill(Box(card, radius), Downwards(card, above, below, /*stains=*/0.08f));
  brush.Fill(Outline(Box(card, radius), /*width=*/1.5f), Rgb(0x1c1512));
  PaintGoldenLine(brush, goldenLineMargin);
}

void PaintCard(Brush& brush) {
  PaintLacquer(brush, /*above=*/Rgb(0x46392f), /*below=*/Rgb(0x27201c));
}

void PaintDisabledCard(Brush& brush) {
  PaintLacquer(brush, /*above=*/Rgb(0x5f564e), /*below=*/Rgb(0x4a433c));
}

// Paints a flat hollow that is carved into dark wood. The light comes from above. So the upper edge
// throws a soft shadow into the hollow, and its lower edge is bright.
static void PaintCarvedHollow(Brush& brush, Rect place, float shadowHeight, Color floor) {
  const auto boxLowerBy = [=](float distance, float radius) {
    return Box({place.min + Vec2{0, distance}, place.size}, radius);
  };
  // The bright lower edge is a box of which the hollow will cover all but the lowest part.
  brush.Fill(boxLowerBy(1.5f, /*radius=*/3), Rgb(0x7d684a));
  // Light falls into this box, which lies lower than the hollow. All outside it is in the shadow.
  const auto litBox = boxLowerBy(shadowHeight / 2, /*radius=*/shadowHeight);
  brush.Fill(boxLowerBy(0, /*radius=*/3), [=](float x, float y) {
    const float grain = 0.045f * Noise(x / 50, y / 1.6f);  // long, thin fibres
    const float down = (y - place.min.y) / place.size.y;
    const Color wood = Mix(floor, lightPaper, 0.1f * down + grain);
    const float toLitBox = litBox(x, y);  // negative within it, where the shadow gets weaker
    return Mix(wood, Rgb(0x14100d), 0.8f * SmoothStep(1 + toLitBox / shadowHeight));
  });
}

// Returns the place of the hollow in an empty card. The thin line around it makes a step of 5 units
// at each corner. The hollow has no steps, and so it begins 5 units beside the line.
static Rect PlaceOfHollow(const Brush& brush) {
  return WithoutMargin(brush.WithinMargin(goldenLineMargin), {5, 2});
}

// Paints a place that is filled later, such as one for a skill: an empty hollow in the same frame
// as that of other cards. The thin line around the hollow has the colour `rim`.
static void PaintHollowCard(Brush& brush, Color rim) {
  const Rect card = brush.WithinMargin(cardMargin);
  PaintShadow(brush, card, cardRadius, WithOpacity(ink, 0.45f));
  brush.Fill(Box(card, cardRadius), Rgb(0x2f2621));
  brush.Fill(Outline(Box(card, cardRadius), /*width=*/1.5f), Rgb(0x1c1512));
  PaintCarvedHollow(brush, PlaceOfHollow(brush), /*shadowHeight=*/11, /*floor=*/Rgb(0x41332a));
  const auto line = SteppedBox(brush.WithinMargin(goldenLineMargin), /*step=*/5);
  brush.Fill(Outline(line, /*width=*/1), rim);
}

void PaintEmptyCard(Brush& brush) {
  PaintHollowCard(brush, /*rim=*/Rgb(0x7d684a));
}

// Paints the card for the next skill that the player can choose. It has a golden rim, and a faint
// light falls into its hollow from the left, where the page shows a place for the skill.
void PaintFreeCard(Brush& brush) {
  PaintHollowCard(brush, /*rim=*/Rgb(0xf0c766));
  const Rect hollow = PlaceOfHollow(brush);
  const Vec2 place{80, hollow.Center().y};  // that of the skill on the page
  const float reach = 0.4f * hollow.size.x;
  brush.Fill(Box(hollow, /*radius=*/3), [=](float x, float y) {
    const float away = Length(Vec2{x, y} - place) / reach;
    return WithOpacity(Rgb(0xffa62e), 0.38f * (1 - SmoothStep(away)));
  });
}

// Paints the place of a button that can't be tapped now. It is carved into the card, whose colour
// shines through.
void PaintSunkButton(Brush& brush) {
  const Rect place = brush.WithinMargin(3);
  const auto hollow = Box(place, /*radius=*/4);
  const auto lower = Box({place.min + Vec2{0, 1.5f}, place.size}, /*radius=*/4);
  brush.Fill(WithHole(lower, hollow), WithOpacity(Rgb(0xf0d8a4), 0.6f));  // its lit lower edge
  brush.Fill(hollow, [=](float, float y) {
    constexpr float shadowHeight = 10;  // that of the upper edge
    const float shadow = 1 - SmoothStep((y - place.min.y) / shadowHeight);
    return WithOpacity(Rgb(0x14100d), Between(0.45f, 0.9f, shadow));
  });
  brush.Fill(Outline(hollow, /*width=*/1), WithOpacity(Rgb(0xd8b468), 0.3f));
}

void PaintGoldenCard(Brush& brush) {
  PaintLacquer(brush, /*above=*/Rgb(0x8a6526), /*below=*/Rgb(0x3c2a16));
  brush.Fill(Outline(Box(brush.WithinMargin(4), /*radius=*/5), /*width=*/2), Rgb(0xe3c06a));
}

// Paints a card of coloured lacquer. `color` is "red", "jade", "gold" or "blue". For any other
// word, it is the usual dark card.
void PaintPlaque(Brush& brush, std::string_view color) {
  const auto paint = [&](Color lacquer) {
    const Color lighter = Mix(lacquer, lightPaper, 0.08f), darker = Darker(lacquer, 0.3f);
    PaintLacquer(brush, /*above=*/lighter, /*below=*/darker);
  };
  if (color == "red") return paint(sealRed);
  if (color == "jade") return paint(Rgb(0x2f6b52));
  if (color == "gold") return paint(Rgb(0x8a6526));
  if (color == "blue") return paint(Rgb(0x2c5578));
  PaintCard(brush);
}

// Returns the colour of a tag with the sign "leaf", "flame" or "horned-skull". They stand for
// choices from the easiest to the hardest.
static Color ColorOfTag(std::string_view sign) {
  if (sign == "leaf") return Rgb(0x35a074);
  if (sign == "flame") return Rgb(0xdc841e);
  return Rgb(0xcc3d32);
}

// Paints the sign on the left of a tag. The page writes the name of the choice beside it.
static void PaintSignOfTag(Brush& brush, std::string_view sign, Color color) {
  const float height = brush.Size().y;
  const Rect place = SquareAround({height / 2 + 1, height / 2}, /*side=*/0.62f * height);
  PaintDrawing(brush, fmt::format("widgets/{}", sign), place, {{"color", HexOf(color)}});
}

// Paints a tag that the player could choose, such as one of three for how difficult a dungeon
// should be. It is a calm, dark plate, on which only the sign has a strong colour.
void PaintUnchosenTag(Brush& brush, std::string_view sign) {
  const Rect place = brush.WithinMargin(4);
  const auto tag = SteppedBox(place, /*step=*/3.5f);
  const Color color = ColorOfTag(sign);
  const Color above = Mix(Rgb(0x3a302a), color, 0.16f), below = Mix(Rgb(0x1e1815), color, 0.1f);
  brush.Fill(tag, Downwards(place, above, below, /*stains=*/0.05f));
  brush.Fill(Outline(tag, /*width=*/1.3f), Mix(Rgb(0x9a8560), color, 0.25f));
  PaintSignOfTag(brush, sign, color);
}

// Paints the tag of the choice that the player has made: it shines in its full colour, and has a
// golden sign and a broad golden rim.
void PaintChosenTag(Brush& brush, std::string_view sign) {
  const Rect place = brush.WithinMargin(4);
  const auto tag = SteppedBox(place, /*step=*/3.5f);
  const Color color = Darker(ColorOfTag(sign), 0.22f);  // White can be read on it.
  constexpr Color shiningGold = Rgb(0xffe9a4), dark = Rgb(0x2a180c);
  brush.Fill(Box(brush.WithinMargin(2.5f), /*radius=*/5), Rgb(0xffce62), /*softness=*/7);
  brush.Fill(tag, Downwards(place, color, Darker(color, 0.4f), /*stains=*/0.05f));
  brush.Fill(Outline(tag, /*width=*/4.6f), dark);
  brush.Fill(Outline(tag, /*width=*/3), shiningGold);
  PaintSignOfTag(brush, sign, Rgb(0xf2c14e));
}

// Paints a card with one of a shop's wares in front of a pale moon. Below the moon, it leaves room
// for the ware's name, which the page writes.
void PaintWare(Brush& brush, std::string_view ware) {
  PaintCard(brush);
  constexpr float margin = 16, textHeight = 50;
  const Vec2 size = brush.Size();
  const float moonWidth = size.y - margin - textHeight;
  const Vec2 middle{size.x / 2, margin + moonWidth / 2};
  PaintDrawing(brush, "items/pale-moon", SquareAround(middle, moonWidth));
  PaintDrawingFromList(brush, "items", ware, SquareAround(middle, 0.86f * moonWidth));
}

// Paints a small wooden board with a golden rim, on which a page writes a name.
static void PaintNameBoard(Brush& brush, Rect board) {
  PaintShadow(brush, board, /*radius=*/4, WithOpacity(ink, 0.6f));
  brush.Fill(Box(board, /*radius=*/4), Downwards(board, Rgb(0x3c2a20), Rgb(0x1d1410)));
  brush.Fill(Outline(Box(board, /*radius=*/4), /*width=*/1.4f), Rgb(0xd8b468));
}

// Paints a thing in the light of a lamp, and below it a small empty board, on which the page writes
// the thing's name. The shelf behind it isn't painted here, but belongs to the hall.
void PaintExhibit(Brush& brush, std::string_view thing) {
  const Vec2 size = brush.Size();
  constexpr float boardHeight = 32, boardWidth = 122;
  const float foot = size.y - boardHeight - 3;  // where the thing stands
  const float height = 0.94f * foot;            // of the lit space above it
  const Vec2 middle{size.x / 2, foot - height / 2};
  const Color lamplight = WithOpacity(Rgb(0xffe9b0), 0.75f),
              shadow = WithOpacity(Rgb(0x1c0f08), 0.75f);
  brush.FillDisc(middle, /*radius=*/0.2f * height, lamplight, /*softness=*/0.55f * height);
  brush.Fill(Oval({middle.x, foot - 2}, /*half=*/{0.4f * height, 5}), shadow, /*softness=*/5);
  const Vec2 sizeOfThing{1.06f * height, 0.96f * height};
  const auto paintThing = [=](Brush& picture, Rect square) {
    PaintDrawingFromList(picture, "items", thing, square);
  };
  // Many drawings have empty margins. So SquareForThing() paints the thing on trial, and returns
  // the square in which the thing itself gets this size and stands on this point.
  paintThing(brush, SquareForThing(paintThing, {middle.x, foot}, sizeOfThing));
  const Vec2 cornerOfBoard{middle.x - boardWidth / 2, size.y - boardHeight};
  PaintNameBoard(brush, {cornerOfBoard, {boardWidth, boardHeight - 2}});
}

// Paints the framed hall of an auction house, with shelves for such things. On high screens, more
// of its floor is seen.
void PaintAuctionHall(Brush& brush) {
  const float width = brush.Size().x;  // The drawing is a square, but goes on below it.
  PaintFramed(brush, [=](Brush& picture) {
    PaintDrawing(picture, "places/auction-hall", {{0, 0}, {width, width}});
  });
}

// `emblem` is the name of a drawing, such as "fire". The place stays empty if there is none.
void PaintLaterPlace(Brush& brush, std::string_view emblem) {
  PaintDrawing(brush, "skills/later-place", brush.Whole(), {{"emblem", std::string(emblem)}});
}

// Fills a free place of a shelf with a wooden panel, into which a cloud is carved. It is dark and
// plain, so that nobody takes it for one more treasure.
static void PaintShelfPanel(Brush& brush) {
  constexpr Color wood = Rgb(0x3d2d23), carving = Rgb(0x6e5439);
  const Rect panel = brush.WithinMargin(3);
  brush.Fill(Box(panel, /*radius=*/7), Downwards(panel, wood, Darker(wood, 0.3f)));
  brush.Fill(Outline(SteppedBox(brush.WithinMargin(9), /*step=*/5), /*width=*/1.2f), carving);
  PaintDrawing(brush, "emblems/auspicious-cloud", SquareAround(panel.Center(), /*side=*/70),
               {{"ink", HexOf(carving)}});
}

// Paints a dark niche with a treasure that the player doesn't own yet.
static void PaintMissingTreasure(Brush& niche, std::string_view quality,
                                 std::string_view treasure) {
  PaintInDarkNiche(niche, quality, StandsOn::Floor, [&](Brush& layer, Rect square) {
    PaintDrawingFromList(layer, "items", treasure, square);
  });
}

// Paints what is beside the player's own treasures on a shelf with four places. An example of
// `words` is "1 5 余天石 开天旧斧". He owns 1 treasure, so the first place stays free: the page
// shows it there. Then come dark niches with the treasures that he still misses, 余天石 and
// 开天旧斧, which have the quality 5. A panel fills each place that is left.
void PaintNiches(Brush& brush, std::string_view words) {
  constexpr int columns = 4;
  constexpr float gap = 8;           // between two niches
  constexpr float mostHeight = 154;  // that of his own niches, without the text below them
  const Vec2 size = brush.Size();
  const float step = (size.x + gap) / columns, height = std::min(size.y, mostHeight);
  std::istringstream input{std::string(words)};
  int ownTreasures = 0;
  std::string quality;
  input >> ownTreasures >> quality;
  for (int column = ownTreasures; column < columns; ++column) {
    const Rect place{{column * step, 0}, {step - gap, height}};
    std::string treasure;
    input >> treasure;  // stays empty after the last one
    if (!treasure.empty())
      PaintPictureIn(brush, place,
                     [&](Brush& niche) { PaintMissingTreasure(niche, quality, treasure); });
    else
      PaintPictureIn(brush, place, PaintShelfPanel);
  }
}
