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

// Covers a card with the land where a boss lives, and in front of it his lair, such as a cave. Both
// are painted at `place`, which is wider than the card. The picture is brightest at the point
// `lit`, where he will stand. From there, it gets darker up to the distance `reach`, so that texts
// can be read beyond it.
void PaintLair(Brush& brush, std::string_view boss, Rect card, Rect place, Vec2 lit, float reach) {
  Layer land(brush);
  Brush onLayer = land.Painter();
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

// Returns the colours in the lair of a boss for what stands near. `dusk` is duller than the air.
Options ColorsNear(std::string_view boss) {
  const Color air = AirAround(boss);
  return {{"dusk", HexOf(Mix(air, Grey(air), 0.4f))}, {"light", HexOf(LightBehind(boss))}};
}

// Paints what is near in the lair of a boss, such as the mouth of his cave. It stands at the foot
// of the card, mostly on the left, where it is dark enough for white texts.
void PaintNearLair(Brush& brush, std::string_view boss, Rect card) {
  const std::string near = OptionOfLair(boss, "near");
  constexpr Vec2 sizeOfDrawing{584, 256};
  const Vec2 size = sizeOfDrawing * (card.size.x / sizeOfDrawing.x);
  // On a low card, the texts need the room, so the drawing sinks a little.
  const float sunk = 0.35f * std::max(0.0f, size.y - card.size.y);
  const Rect place{{card.min.x, card.Max().y - size.y + sunk}, size};
  PaintWithin(brush, ShapeWithinFrame(card), [&](Brush& within) {
    PaintDrawing(within, "lairs/near/" + near, place, ColorsNear(boss));
  });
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
// and flames of a boss who stands out above his card end in a curve before the card does.
auto WithRoundUpperRight(const auto& shape, float right) {
  constexpr float radius = 24, farAway = 2000;  // The other three corners are outside the picture.
  constexpr float top = 1;                      // leaves room for a contour
  const auto box = Box({{right - farAway, top}, {farAway, farAway}}, radius);
  return ShapeByDistance([=](float x, float y) { return std::max(shape(x, y), box(x, y)); });
}

// From the edges of a card or row to the golden line within them.
constexpr float toGoldenLine = 7;

// Returns the shape of a boss's body, without his glow, in the upper part of his picture: as far
// down as `height`. Its edge is blurred, and reaches a little beyond the body.
Mask UpperBodyOf(Brush& brush, const Layer& boss, float height) {
  constexpr float moreThanBlur = 3;  // A little more is copied, since the blur also looks below.
  Layer upperPart(brush, {brush.Size().x, height + moreThanBlur});
  upperPart.Painter().Fill(Everywhere(), [&](float x, float y) { return boss.At({x, y}); });
  return upperPart.BlurredSolidShape(/*moved=*/{0, 0}, /*blur=*/1);
}

// Puts a boss into the frame of his card or row. `frameTop` is how far below the upper edge of the
// picture this frame begins. Above the golden line within it, he stands out onto the frame and the
// light page. There, he gets a dark contour, and loses his glow, which would look like a stain.
void PutIntoFrame(Brush& brush, const Layer& boss, float frameTop) {
  const float goldenLine = frameTop + toGoldenLine;
  const Mask body = UpperBodyOf(brush, boss, /*height=*/goldenLine);
  // The blurred edge of `body` becomes a contour: with the factor 3, most of it is opaque.
  const auto bodyAndContour = [&](float x, float y) {
    return std::min(1.0f, 3 * body.At(Vec2{x, y} * brush.PixelsPerUnit()));
  };
  // He covers most of this ink himself. What stays visible around him is his contour.
  const Rect above{{0, 0}, {brush.Size().x, goldenLine}};
  brush.FillRect(above, [&](float x, float y) { return WithOpacity(ink, bodyAndContour(x, y)); });
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float opacity = y < goldenLine ? bodyAndContour(x, y) : 1;
    return WithOpacityTimes(boss.At({x, y}), opacity);
  });
}

// Returns where a boss on a card is seen. The frame cuts him off at the sides and at the foot, but
// not above, where he may stand out up to the edge of the picture.
auto ShapeOnAndAboveCard(Rect card) {
  constexpr float abovePicture = 10;  // where the frame's upper edge would be, so that it is unseen
  const Rect higherCard{{card.min.x, -abovePicture}, {card.size.x, card.Max().y + abovePicture}};
  return WithRoundUpperRight(ShapeWithinFrame(higherCard), /*right=*/card.Max().x - 5);
}

// Paints a boss onto a card. `place` is that of the part from his head to his hips. His horns may
// stand out above the card.
void PaintBoss(Brush& brush, std::string_view boss, Rect place, Rect card) {
  Layer whole(brush);
  Brush onWhole = whole.Painter();
  PaintDrawingFromList(onWhole, "foes", boss, place, View::HalfLength);
  onWhole.DarkenTowardsFeet(/*figure=*/onWhole.Whole());  // so that his face is the brightest
  Layer seen(brush);
  Brush onSeen = seen.Painter();
  // The texts are on the left. What reaches so far, such as a long weapon, fades on the way there.
  const float beginsToFade = 0.3f * card.size.x;
  constexpr float widthOfFading = 60;
  onSeen.Fill(ShapeOnAndAboveCard(card), [&](float x, float y) {
    const float faded = (beginsToFade - x) / widthOfFading;  // 1 where nothing is left of it
    return WithOpacityTimes(whole.At({x, y}), SmoothStep(1 - faded));
  });
  PutIntoFrame(brush, seen, /*frameTop=*/card.min.y);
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
  PaintLair(brush, name, card, PlaceOfLand(card), /*lit=*/place.Center(),
            /*reach=*/0.57f * card.size.x);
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
  const Rect card = brush.Whole();
  const Vec2 belowMiddle = card.size * Vec2{0.5f, 0.7f};
  PaintLair(brush, boss, card, PlaceOfLand(card), /*lit=*/belowMiddle,
            /*reach=*/0.75f * card.size.x);
  PaintNearLair(brush, boss, card);
  PaintFrame(brush);
}

void PaintEmptyLair(Brush& brush, std::string_view boss) {
  const Rect card = brush.Whole();
  Rect land = PlaceOfLand(card);
  const float skyAbove = std::max(0.0f, land.min.y);
  land.min.y -= 0.55f * skyAbove;  // On a tall card, the land goes on below this place, too.
  PaintLair(brush, boss, card, land, /*lit=*/card.Center(), /*reach=*/0.85f * card.size.x);
  // On a low card, what stands there is smaller than the land, so that it isn't cut off.
  const float height = std::min(land.size.y, 1.1f * card.size.y);
  const Rect place{{land.min.x, land.Center().y - height / 2}, {land.size.x, height}};
  const std::string empty = OptionOfLair(boss, "empty");
  PaintWithin(brush, ShapeWithinFrame(card), [&](Brush& within) {
    PaintDrawing(within, "lairs/empty/" + empty, place, ColorsNear(boss));
  });
  // The page writes at the foot why there is no boss. The ground is dark there.
  const float shadeHeight = std::min(110.0f, 0.4f * card.size.y);
  const Color shade = Darker(AirAround(boss), 0.7f);
  brush.Fill(ShapeWithinFrame(card), [&](float, float y) {
    const float belowTop = (y - card.Max().y) / shadeHeight + 1;
    return WithOpacity(shade, 0.85f * SmoothStep(belowTop));
  });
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
// he will be. On the left, a dark haze in the colour of its air covers most of it, so that his name
// can be read there.
static void PaintLandInRow(Brush& brush, std::string_view boss) {
  const float width = brush.Size().x;
  const Rect row = brush.Whole();
  PaintLair(brush, boss, row, PlaceOfLand(row), /*lit=*/MiddleBesideName(brush), /*reach=*/width);
  const Color haze = Darker(AirAround(boss), 0.35f);
  constexpr float softness = 145;  // Over this width, the haze gets thinner up to the name's end.
  brush.Fill(ShapeWithinFrame(brush.Whole()), [=](float x, float) {
    return WithOpacity(haze, 0.82f * SmoothStep((widthOfName - x) / softness));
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
  brush.Brighten();  // because small pictures on a dark ground look dull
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

// Returns where a boss in a row is seen. The golden line of the row's frame cuts him off at the
// sides and at the foot, but not above. Like this line, the shape makes a small step at its
// corners.
static auto ShapeInAndAboveRow(Rect row) {
  const Rect withinLine = WithoutMargin(row, {toGoldenLine, toGoldenLine});
  const Rect upToPictureEdge{{withinLine.min.x, 0}, {withinLine.size.x, withinLine.Max().y}};
  return WithRoundUpperRight(SteppedBox(upToPictureEdge, /*step=*/6),
                             /*right=*/withinLine.Max().x);
}

// Paints a boss for his row in a list, in front of the row's background. His horns may stand out
// above the row.
void PaintBossInRow(Brush& brush, std::string_view boss) {
  constexpr float aboveRow = 14;  // room for his horns
  const Rect row{{0, aboveRow}, brush.Size() - Vec2{0, aboveRow}};
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintWithin(onLayer, ShapeInAndAboveRow(row), [&](Brush& inside) {
    // A long animal, such as a dragon, fills the row. Of all others, only the head is seen.
    const bool isLongAnimal = PaintAlongRow(inside, boss);
    if (!isLongAnimal) PaintHeadInRow(inside, boss, row);
  });
  // Where he stands out above the row's frame, he gets a dark contour. That needs his finished
  // shape, so he was painted on a layer of his own.
  PutIntoFrame(brush, layer, /*frameTop=*/row.min.y);
}

void PaintInShade(Brush& brush, std::string_view words,
                  void (*paint)(Brush& brush, std::string_view words)) {
  PaintRecolored(
      brush, [&](Brush& layer) { paint(layer, words); }, InShade);
}
