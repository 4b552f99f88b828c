#include "theme/BossPortrait.h"

#include <string>

#include "theme/Battlefield.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/Mask.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

// Returns where to paint the land behind a boss on his card. The drawing is a little wider than the
// card, which cuts off the rest. On a low card, it is in the middle. On a tall one, it stands at
// the foot, and the card's upper part shows more of its sky, which goes on above the returned
// place.
Rect PlaceOfLand(Rect card) {
  const float width = 1.125f * std::max(card.size.x, card.size.y);
  const float height = width / 1.8f;  // the shape of all these drawings
  const bool isTall = card.size.y > height;
  const float top = isTall ? card.Max().y - height : card.Center().y - height / 2;
  return {{card.Center().x - width / 2, top}, {width, height}};
}

// Covers a card with the land where a boss lives, and in front of it his lair, such as a cave. The
// picture is brightest at the point `lit`, where he will stand. From there, it gets darker up to
// the distance `reach`, so that texts can be read beyond it.
void PaintLair(Brush& brush, std::string_view boss, Rect card, Vec2 lit, float reach) {
  Layer land(brush);
  Brush onLayer = land.Painter();
  const Rect place = PlaceOfLand(card);  // wider than the card, which cuts off the rest
  const Vec2 horizon{place.Center().x, place.min.y + 0.6f * place.size.y};
  PaintLandOf(onLayer, boss, horizon, /*width=*/place.size.x);
  const bool hasOwnLair = PaintDrawingFromList(onLayer, "lairs", boss, place);
  if (!hasOwnLair) PaintDrawingFromList(onLayer, "lairs", "others", place);
  // The colours are stronger than in the drawing, because the shadow over them makes them duller.
  brush.Fill(ShapeWithinFrame(card), [&](float x, float y) { return MoreVivid(land.At({x, y})); });
  const Color faint = WithOpacity(Rgb(0x000000), 0.1f), dark = WithOpacity(Rgb(0x000000), 0.5f);
  // The shadow is even. Without the last number, Outwards() would give it stains like old paper.
  const auto shadow = Outwards(lit, /*radius=*/reach, faint, dark, /*stains=*/0);
  brush.Fill(ShapeWithinFrame(card), shadow);
}

// Returns an option of the lair where a boss lives. If it has none, it is that of most lairs.
std::string OptionOfLair(std::string_view boss, const char* option) {
  const std::string own = OptionFromList("lairs", boss, option);
  return own.empty() ? OptionFromList("lairs", "others", option) : own;
}

// Returns the colour of the air where a boss lives.
Color AirAround(std::string_view boss) {
  return ParseColor(OptionOfLair(boss, "dusk")).value_or(night);
}

// Returns the colour of the light behind the head of a boss.
Color LightBehind(std::string_view boss) {
  return ParseColor(OptionFromList("lairs", boss, "light")).value_or(lightPaper);
}

// Paints what is near in the lair of a boss, such as the mouth of his cave. It stands at the foot
// of the card, mostly on the left, where it is dark enough for white texts.
void PaintNearLair(Brush& brush, std::string_view boss, Rect card) {
  const std::string near = OptionOfLair(boss, "near");
  const Color air = AirAround(boss);
  const Options colors{{"dusk", HexOf(Mix(air, Grey(air), 0.4f))},  // duller than the air
                       {"light", HexOf(LightBehind(boss))}};
  constexpr Vec2 sizeOfDrawing{584, 256};
  const Vec2 size = sizeOfDrawing * (card.size.x / sizeOfDrawing.x);
  // On a low card, the texts need the room, so the drawing sinks a little.
  const float sunk = 0.35f * std::max(0.0f, size.y - card.size.y);
  const Rect place{{card.min.x, card.Max().y - size.y + sunk}, size};
  PaintWithin(brush, ShapeWithinFrame(card),
              [&](Brush& within) { PaintDrawing(within, "lairs/near/" + near, place, colors); });
}

// Returns the square for a boss from his head to his hips, on the right of a card. It is as high as
// the card, but a low card cuts off his hips, so that he is still large. On a tall one, he stands
// at its foot. His hair and his horns may stand out above the square, and his arm may reach to its
// left. `size` is 1 for a large boss, and less for a smaller one.
Rect PlaceOfBoss(Rect card, float size) {
  const float textsEnd = 0.49f * card.size.x;
  const float usualSide = std::clamp(card.size.y, 0.37f * card.size.x, 0.56f * card.size.x);
  const float foot = std::max(card.Max().y, card.min.y + usualSide);
  const float side = size * usualSide;
  return {{textsEnd, foot - side}, {side, side}};
}

// Cuts off the upper right corner of a shape in a round line, which ends at `right`. So the wings
// and flames of a boss who stands out above his card end before the card does.
auto WithRoundUpperRight(const auto& shape, float right) {
  constexpr float radius = 24, farAway = 2000;  // The other three corners are outside the picture.
  constexpr float top = 1;                      // leaves room for a contour
  const auto box = Box({{right - farAway, top}, {farAway, farAway}}, radius);
  return ShapeByDistance([=](float x, float y) { return std::max(shape(x, y), box(x, y)); });
}

// From the edges of a card or row to the golden line within them.
constexpr float toGoldenLine = 7;

// Puts a boss onto his card or row, whose upper edge is at the height `top`. Above its golden line,
// he stands out onto the frame and the light page. There, a dark contour surrounds him, and his
// glow is left out, which would look like a stain.
void PutOntoCard(Brush& brush, const Layer& boss, float top) {
  const float edge = top + toGoldenLine;
  // Only the upper part needs the shape of his body. BlurredShape() contains only what is nearly
  // opaque, and so not his glow. The part is a little higher than needed, so that the blur is right
  // at its lower edge.
  Layer upperPart(brush, {brush.Size().x, edge + 3});
  upperPart.Painter().Fill(Everywhere(), [&](float x, float y) { return boss.At({x, y}); });
  const Mask body = upperPart.BlurredShape(/*moved=*/{0, 0}, /*blur=*/1);
  // Returns 1 on his body and right beside it, which is room for a contour, and 0 further away.
  const auto nearnessToBody = [&](float x, float y) {
    return std::min(1.0f, 3 * body.At(Vec2{x, y} * brush.PixelsPerUnit()));
  };
  const Rect above{{0, 0}, {brush.Size().x, edge}};
  brush.FillRect(above, [&](float x, float y) { return WithOpacity(ink, nearnessToBody(x, y)); });
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float opacity = y < edge ? nearnessToBody(x, y) : 1;
    return WithOpacityTimes(boss.At({x, y}), opacity);
  });
}

// Paints a boss onto a card. `place` is that of the part from his head to his hips. His horns may
// stand out above the card.
void PaintBoss(Brush& brush, std::string_view boss, Rect place, Rect card) {
  Layer whole(brush);
  Brush onWhole = whole.Painter();
  PaintDrawingFromList(onWhole, "foes", boss, place, View::HalfLength);
  onWhole.DarkenTowardsFeet(/*figure=*/onWhole.Whole());  // so that his face is the brightest
  // The frame cuts him off at the sides and at the foot, but not above. What reaches far to the
  // left, such as a long weapon, fades there.
  Layer seen(brush);
  Brush onSeen = seen.Painter();
  constexpr float abovePicture = 10;  // where the shape begins, so that it cuts off nothing there
  const Rect cardAndRoomAbove{{card.min.x, -abovePicture},
                              {card.size.x, card.Max().y + abovePicture}};
  const auto withinFrame = ShapeWithinFrame(cardAndRoomAbove);
  const auto shape = WithRoundUpperRight(withinFrame, /*right=*/card.Max().x - 5);
  const float leftEnd = 0.3f * card.size.x;
  constexpr float fade = 60;  // over this width
  onSeen.Fill(shape, [&](float x, float y) {
    return WithOpacityTimes(whole.At({x, y}), SmoothStep(1 - (leftEnd - x) / fade));
  });
  PutOntoCard(brush, seen, /*top=*/card.min.y);
}

// Paints the golden frame of a card, but only what lies in a part of the picture.
void PaintFrameIn(Brush& brush, Rect part, Rect card) {
  Layer frame(brush, card.size);
  Brush onLayer = frame.Painter();
  PaintFrame(onLayer);
  brush.FillRect(part, [&](float x, float y) { return frame.At(Vec2{x, y} - card.min); });
}

}  // namespace

// Paints a card with a boss on its right side, in front of the land where he lives. His head may
// stand out above the card. `words` are his size in percent and his name, such as "100 黑风老妖".
void PaintBossPortrait(Brush& brush, std::string_view words) {
  const auto [percent, name] = SplitAtSpace(words);
  constexpr float aboveCard = 24;  // room for his head
  const Rect card{{0, aboveCard}, brush.Size() - Vec2{0, aboveCard}};
  const Rect place = PlaceOfBoss(card, /*size=*/NumberIn(percent) / 100.0f);
  PaintLair(brush, name, card, /*lit=*/place.Center(), /*reach=*/0.57f * card.size.x);
  PaintNearLair(brush, name, card);
  // His head covers the upper edge of the frame, which is painted before him. The rest of the frame
  // is painted after him, and covers him.
  constexpr float edgeHeight = 14;
  const Rect upperEdge{card.min, {card.size.x, edgeHeight}};
  const Rect restOfCard{{0, upperEdge.Max().y}, card.size - Vec2{0, edgeHeight}};
  PaintFrameIn(brush, upperEdge, card);
  PaintBoss(brush, name, place, card);
  PaintFrameIn(brush, restOfCard, card);
}

// Paints the lair of a boss who stands at the foot of a tall card, below the texts.
void PaintBossLair(Brush& brush, std::string_view boss) {
  const Vec2 size = brush.Size(), belowMiddle = size * Vec2{0.5f, 0.7f};
  PaintLair(brush, boss, brush.Whole(), /*lit=*/belowMiddle, /*reach=*/0.75f * size.x);
  PaintNearLair(brush, boss, brush.Whole());
  PaintFrame(brush);
}

// Paints the face of a boss on a small disc of parchment with an edge of ink.
void PaintBossMark(Brush& brush, std::string_view name) {
  const Vec2 middle = brush.Size() * 0.5f;
  constexpr float edgeWidth = 2;
  constexpr Color parchment = Rgb(0xcdbfa4);
  const auto disc = Disc(middle, std::min(middle.x, middle.y) - edgeWidth);
  brush.Fill(disc, parchment);
  PaintWithin(brush, disc, [&](Brush& onDisc) {
    PaintDrawingFromList(onDisc, "foes", name, brush.Whole(), View::SmallPortrait);
  });
  brush.Fill(Outline(disc, edgeWidth), ink);
}

// The page writes the name of a boss into this part of his row in a list.
constexpr float widthOfName = 185;

// Returns the middle of the row's other part, where the boss will be.
static Vec2 MiddleBesideName(const Brush& row) {
  return row.Size() * Vec2{0.5f, 0.45f} + Vec2{widthOfName / 2, 0};
}

// Paints the land of a boss within the frame of his row in a list. It is bright on the right, where
// he will be. On the left, behind his name, little more than its colour is left.
static void PaintLandInRow(Brush& brush, std::string_view boss) {
  const float width = brush.Size().x;
  PaintLair(brush, boss, brush.Whole(), /*lit=*/MiddleBesideName(brush), /*reach=*/width);
  const Color air = Darker(AirAround(boss), 0.35f);
  constexpr float softness = 145;
  brush.Fill(ShapeWithinFrame(brush.Whole()), [=](float x, float) {
    return WithOpacity(air, 0.82f * SmoothStep((widthOfName - x) / softness));
  });
}

// Returns how a colour looks in the shade, where the bosses are whom the player can't fight: weaker
// and darker, but still itself.
static Color InShade(Color color) {
  return Darker(Mix(color, Grey(color), 0.42f), 0.28f);
}

// Paints the background of a row in a list of bosses. There is light behind the boss.
void PaintBossRow(Brush& brush, std::string_view boss) {
  PaintCard(brush);
  PaintLandInRow(brush, boss);
  const Color light = WithOpacity(Mix(LightBehind(boss), lightPaper, 0.35f), 0.75f);
  const auto glow = Outwards(MiddleBesideName(brush), /*radius=*/90, light, WithOpacity(light, 0),
                             /*stains=*/0);
  brush.Fill(ShapeWithinFrame(brush.Whole()), glow);
  brush.Brighten();
  PaintFrame(brush);
}

// Paints a long animal, such as a dragon, all along a wide row. Returns false if the row isn't that
// wide, or if the boss is no such animal.
static bool PaintAlongRow(Brush& brush, std::string_view boss) {
  constexpr float leastWidth = 400;
  return brush.Size().x >= leastWidth &&
         PaintDrawingFromList(brush, "foes/long", boss, brush.Whole(), View::InRow);
}

// Paints the head of a boss on the right of his row. On the left, he fades towards his name.
static void PaintHeadInRow(Brush& brush, std::string_view boss, Rect row) {
  const float side = row.size.y;
  const Vec2 middle{row.Max().x - 0.9f * side, row.Center().y};
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  // Some bosses raise their arms, or have nine heads on long necks. There is no room for that. With
  // this option, their drawings leave out the arms, and gather the heads.
  const Options alone{{"alone", switchedOn}};
  PaintDrawingFromList(onLayer, "foes", boss, SquareAround(middle, side), View::InRow, alone);
  const float left = middle.x - 0.85f * side;  // where he has faded
  constexpr float fade = 24;                   // over this width
  brush.Fill(Everywhere(), [&](float x, float y) {
    return WithOpacityTimes(layer.At({x, y}), SmoothStep((x - left) / fade));
  });
}

// Paints a boss for his row in a list, in front of the row's background. His horns may stand out
// above the row. On the other three sides, he ends at the golden line of the row's frame.
void PaintBossInRow(Brush& brush, std::string_view boss) {
  constexpr float aboveRow = 14;  // room for his horns
  const Vec2 size = brush.Size();
  const Rect row{{0, aboveRow}, size - Vec2{0, aboveRow}};
  const Rect withinLine = WithoutMargin(row, {toGoldenLine, toGoldenLine});
  // He gets the place within this line, and all that is above it.
  const Rect room{{withinLine.min.x, 0}, {withinLine.size.x, withinLine.Max().y}};
  // A stepped box lacks a small square at each corner, as the golden line does. The upper right one
  // is round instead, so that wings end there in a curve.
  const auto shape = WithRoundUpperRight(SteppedBox(room, /*step=*/6), /*right=*/room.Max().x);
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintWithin(onLayer, shape, [&](Brush& inside) {
    // A long animal, such as a dragon, fills the row. Of all others, only the head is seen.
    const bool isLongAnimal = PaintAlongRow(inside, boss);
    if (!isLongAnimal) PaintHeadInRow(inside, boss, row);
  });
  PutOntoCard(brush, layer, /*top=*/row.min.y);
}

void PaintInShade(Brush& brush, std::string_view words,
                  void (*paint)(Brush& brush, std::string_view words)) {
  PaintRecolored(
      brush, [&](Brush& layer) { paint(layer, words); }, InShade);
}
