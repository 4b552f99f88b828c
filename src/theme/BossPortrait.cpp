#include "theme/BossPortrait.h"

#include <cstdlib>
#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

// Returns a stronger colour, which is further from grey.
Color MoreVivid(Color color) {
  const auto further = [grey = Grey(color).r](int part) {
    return static_cast<uint8_t>(std::clamp(grey + (part - grey) * 3 / 2, 0, 255));
  };
  return {further(color.r), further(color.g), further(color.b), color.a};
}

// Returns where to paint the land behind a boss on his card. The drawing is a little wider than the
// card, which cuts off the rest. It stands in the middle of a low card, and at the foot of a tall
// one. There, the sky goes on above this place, since the drawings have more of it than they need.
Rect PlaceOfLand(Rect card) {
  const float width = 1.125f * std::max(card.size.x, card.size.y);
  const float height = width / 1.8f;  // the shape of all these drawings
  const bool isTall = card.size.y > height;
  const float top = isTall ? card.Max().y - height : card.Center().y - height / 2;
  return {{card.Center().x - width / 2, top}, {width, height}};
}

// Covers a card with a picture of the land where a boss lives. It is bright around the place `lit`,
// and dark from the distance `reach` on, so that texts can be read there.
void PaintLair(Brush& brush, std::string_view boss, Rect card, Vec2 lit, float reach) {
  Layer land(brush);
  Brush onLayer = land.Painter();
  const Rect place = PlaceOfLand(card);
  const bool isListed = PaintListed(onLayer, "lairs", boss, place);
  if (!isListed) PaintListed(onLayer, "lairs", "others", place);
  // The colours are stronger than in the drawing, because the shadow over them makes them duller.
  brush.Fill(BehindFrame(card), [&](float x, float y) { return MoreVivid(land.At({x, y})); });
  const Color faint = Thin(Rgb(0x000000), 0.1f), dark = Thin(Rgb(0x000000), 0.5f);
  brush.Fill(BehindFrame(card), Outwards(lit, reach, faint, dark, /*unevenness=*/0));
}

// Darkens the lower left of a card, so that the bar with the hit points lies on quiet ground.
void DarkenBehindHp(Brush& brush, Rect card) {
  const Rect corner{{0, card.Max().y - 150}, {0.66f * card.size.x, 150}};
  brush.FillWithin(corner, BehindFrame(card), [&](float x, float y) {
    const float down = (y - corner.min.y) / corner.size.y, right = x / corner.size.x;
    return Thin(Rgb(0x000000), 0.5f * Eased(1.2f * down) * Eased(1.5f - 1.5f * right));
  });
}

// Returns how high hair, horns or a raised weapon are above the square that shows the face of a
// boss. 0.5 is half of the square's height.
float HeightAboveFace(std::string_view boss) {
  // Paints him in a small picture, whose lower half is the square, and looks for the highest pixel.
  constexpr int side = 40;
  Bitmap picture(/*width=*/side, /*height=*/2 * side);
  Brush painter(picture, /*pixelsPerUnit=*/1);
  PaintListed(painter, "foes", boss, /*place=*/{{0, side}, {side, side}}, View::Face);
  const auto highest =
      std::ranges::find_if(picture.pixels, [](Color color) { return color.a > 0; });
  const auto emptyRows = (highest - picture.pixels.begin()) / side;
  return std::max(0.0f, static_cast<float>(side - emptyRows) / side);
}

// Returns the square for the face of a boss, on the right of a card. `size` is less than 1 for a
// small boss. The picture has some room above the card, so that his hair or horns can stand out
// above the card. But they must not reach the picture's upper edge, which would cut them off.
Rect PlaceOfFace(std::string_view boss, Rect card, float size) {
  const Vec2 chin = card.min + card.size * Vec2{0.74f, 0.9f};  // on the square's lower side
  const float usualSide = std::min(0.8f * card.size.y, 0.44f * card.size.x);
  constexpr float margin = 8;  // between his horns and the upper edge of the picture
  const float roomAboveChin = chin.y - margin;         // since y is 0 at the picture's upper edge
  const float headHeight = 1 + HeightAboveFace(boss);  // with hair and horns; the face is 1 high
  const float largestSide = roomAboveChin / headHeight;
  const float side = size * std::min(usualSide, largestSide);
  return {chin - Vec2{side / 2, side}, {side, side}};
}

// Returns how much of a boss is seen at a point, from 0 to 1. He fades towards the texts on the
// left of his card. What stands out above the card fades towards the right edge of the picture.
float SeenAt(Vec2 point, Rect card) {
  const float textsEnd = 0.54f * card.size.x;
  const bool isOnCard = point.y >= card.min.y;
  return isOnCard ? Eased(1 - (textsEnd - point.x) / 60) : Eased((card.size.x - point.x) / 32);
}

// Paints a boss onto a card, where he fades towards the texts. `face` is the place for his face.
// His horns may stand out above the card, but not the glow around him: on the light paper of the
// page, it would look like a stain.
void PaintBoss(Brush& brush, std::string_view boss, Rect face, Rect card) {
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintListed(onLayer, "foes", boss, face, View::Face);
  onLayer.DarkenTowardsFeet(onLayer.Whole());
  // The card without its upper corners, which would cut off his horns: so this shape begins at the
  // top of the picture. As all shapes, it is a function that is above 0 outside.
  const auto tallCard = BehindFrame({{card.min.x, 0}, {card.size.x, card.Max().y}});
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Color color = layer.At({x, y});
    const bool isGlow = color.a < 180;  // his body is opaque
    const bool isAboveCard = y < card.min.y, isBesideCard = !isAboveCard && tallCard(x, y) > 0;
    if (isBesideCard || (isGlow && isAboveCard)) return Color{0, 0, 0, 0};
    return Faded(color, SeenAt({x, y}, card));
  });
}

// Paints the golden frame of a card, but only what lies in a part of the picture.
void PaintFrameIn(Brush& brush, Rect part, Rect card) {
  Layer frame(brush, card.size);
  Brush onLayer = frame.Painter();
  PaintFrame(onLayer);
  brush.FillRect(part, [&](float x, float y) { return frame.At(Vec2{x, y} - card.min); });
}

}  // namespace

// Paints a card with a boss on its right side, in front of the land where he lives. `words` are his
// size in percent and his name, such as "100 黑风老妖". His head may stand out above the card. So
// the upper edge of the card's frame is painted before him, and the rest of the frame after him.
void PaintBossPortrait(Brush& brush, std::string_view words) {
  const auto [percent, name] = SplitAtSpace(words);
  constexpr float aboveCard = 24;  // room for his head
  const Rect card{{0, aboveCard}, brush.Size() - Vec2{0, aboveCard}};
  const Rect face = PlaceOfFace(name, card, /*size=*/NumberIn(percent) / 100.0f);
  PaintLair(brush, name, card, /*lit=*/face.Center(), /*reach=*/0.57f * card.size.x);
  DarkenBehindHp(brush, card);
  const Rect upperEdge{card.min, {card.size.x, 14}};
  const Rect rest{{0, upperEdge.Max().y}, card.size - Vec2{0, upperEdge.size.y}};
  PaintFrameIn(brush, upperEdge, card);
  PaintBoss(brush, name, face, card);
  PaintFrameIn(brush, rest, card);
}

// Paints the lair of a boss who stands at the foot of a tall card, below the texts.
void PaintBossLair(Brush& brush, std::string_view boss) {
  const Vec2 size = brush.Size(), belowMiddle = size * Vec2{0.5f, 0.7f};
  PaintLair(brush, boss, brush.Whole(), /*lit=*/belowMiddle, /*reach=*/0.75f * size.x);
  PaintFrame(brush);
}

// Paints the face of a boss on a small disc with an edge of ink.
void PaintBossMark(Brush& brush, std::string_view name) {
  Layer face(brush);
  Brush onLayer = face.Painter();
  PaintListed(onLayer, "foes", name, brush.Whole(), View::Head);
  const Vec2 middle = brush.Size() * 0.5f;
  const auto disc = Disc(middle, std::min(middle.x, middle.y) - 2);
  brush.Fill(disc, Rgb(0xcdbfa4));
  brush.Fill(disc, [&](float x, float y) { return face.At({x, y}); });
  brush.Fill(Outline(disc, /*width=*/2), ink);
}

// Paints a boss and his lair as the right half of a row in a list. He is so large that only his
// eyes and his mouth are seen. The picture fades towards the left, where the row has his name, and
// leaves out the steps of the row's golden line at its corners.
void PaintBossInRow(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const Vec2 middleOfFace = size * Vec2{0.77f, 0.44f};
  Layer picture(brush);
  Brush onPicture = picture.Painter();
  const Rect beyondEdges = brush.WithinMargin(-5);  // since a lair leaves room for a frame
  PaintLair(onPicture, name, beyondEdges, /*lit=*/middleOfFace, /*reach=*/0.5f * size.x);
  onPicture.FillDisc(middleOfFace, /*radius=*/0.7f * size.y, Thin(Rgb(0xfff0cc), 0.25f),
                     /*softness=*/1.4f * size.y);
  Layer face(brush);
  Brush onFace = face.Painter();
  PaintListed(onFace, "foes", name, SquareAround(middleOfFace, 1.75f * size.y), View::Head);
  onPicture.Fill(Everywhere(), [&](float x, float y) { return face.At({x, y}); });
  brush.Fill(SteppedBox(brush.Whole(), /*step=*/6), [&](float x, float y) {
    return Faded(picture.At({x, y}), Eased((x / size.x - 0.5f) / 0.2f));
  });
}
