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

// Returns where the land of a lair goes on a card, which cuts off what is too much. Above this
// place, the drawing goes on with 240 units of sky, which fill the rest of a high card.
Rect PlaceOfLand(Rect card) {
  constexpr Vec2 landInDrawing{720, 400};
  constexpr float shown = 640;  // units of the drawing along the longer side of the card
  const Vec2 land = landInDrawing * (std::max(card.size.x, card.size.y) / shown);
  // A low card shows the middle of the land. On a high one, all of it lies below the sky.
  const bool isHigh = card.size.y > land.y;
  const float top = isHigh ? card.Max().y - land.y : card.Center().y - land.y / 2;
  return {{card.Center().x - land.x / 2, top}, land};
}

// Paints the land where a boss lives all over a card. It is bright around the place `lit`, and dark
// from the distance `reach` on, so that texts can be read there.
void PaintLair(Brush& brush, std::string_view boss, Rect card, Vec2 lit, float reach) {
  Layer land(brush);
  Brush onLayer = land.Painter();
  const Rect place = PlaceOfLand(card);
  const bool isListed = PaintListed(onLayer, "lairs", boss, place);
  if (!isListed) PaintDrawing(onLayer, "lairs/evening", place, {{"moon", "#f2e4b8"}});
  // The colours are stronger than in the drawing, because the shadow over them makes them duller.
  brush.FillRect(card, [&](float x, float y) { return MoreVivid(land.At({x, y})); });
  const Color faint = Thin(Rgb(0x000000), 0.1f), dark = Thin(Rgb(0x000000), 0.65f);
  brush.FillRect(card, Outwards(lit, reach, faint, dark, /*stains=*/0));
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

// Returns the square for the face of a boss, who stands on the right of a card. His hair or horns
// may reach beyond its upper edge. `size` is less than 1 for a small boss.
Rect PlaceOfFace(std::string_view boss, Rect card, float size) {
  // The middle of the square's lower side.
  const Vec2 chin = card.min + card.size * Vec2{0.74f, 0.9f};
  const float usualSide = std::min(0.8f * card.size.y, 0.44f * card.size.x);
  // His horns have to fit into the picture, too, with a little room above them.
  const float largestSide = (chin.y - 8) / (1 + HeightAboveFace(boss));
  const float side = size * std::min(usualSide, largestSide);
  return {chin - Vec2{side / 2, side}, {side, side}};
}

// Returns how much of a boss is seen at a point, from 0 to 1. He disappears towards the texts on
// the left of the card. What stands out above the card disappears towards the picture's right edge.
float SeenAt(Vec2 point, Rect card) {
  const float textsEnd = 0.54f * card.size.x;
  const bool isOnCard = point.y >= card.min.y;
  return isOnCard ? Eased(1 - (textsEnd - point.x) / 60) : Eased((card.size.x - point.x) / 32);
}

// Paints a boss onto a card, where he fades towards the texts. Above the card's upper edge, one
// doesn't see the translucent glow around him.
void PaintBoss(Brush& brush, std::string_view boss, Rect face, Rect card) {
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintListed(onLayer, "foes", boss, face, View::Face);
  onLayer.DarkenTowardsFeet();
  constexpr uint8_t leastOpacityOfBody = 180;  // his glow is more transparent
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Color color = layer.At({x, y});
    const bool isGlow = color.a < leastOpacityOfBody, isOnCard = y >= card.min.y;
    if (isGlow && !isOnCard) return Color{0, 0, 0, 0};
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

// Paints a boss on the right of a card, before his lair. `words` are his size in percent and his
// name, such as "100 黑风老妖".
void PaintBossPortrait(Brush& brush, std::string_view words) {
  const auto [percent, name] = SplitAtSpace(words);
  constexpr float aboveCard = 24;  // room for horns that stand out from the card
  const Rect card{{0, aboveCard}, brush.Size() - Vec2{0, aboveCard}};
  const Rect face = PlaceOfFace(name, card, /*size=*/NumberIn(percent) / 100.0f);
  PaintLair(brush, name, card, /*lit=*/face.Center(), /*reach=*/0.57f * card.size.x);
  constexpr float edge = 14;  // of the card, where the golden line of its frame is
  PaintFrameIn(brush, {card.min, {card.size.x, edge}}, card);  // behind his head
  PaintBoss(brush, name, face, card);
  PaintFrameIn(brush, {{0, aboveCard + edge}, card.size}, card);  // in front of him
}

// Paints the lair of a boss who stands at the foot of a high card, below the texts.
void PaintBossLair(Brush& brush, std::string_view boss) {
  const Vec2 size = brush.Size(), belowMiddle = size * Vec2{0.5f, 0.7f};
  PaintLair(brush, boss, brush.Whole(), /*lit=*/belowMiddle, /*reach=*/0.75f * size.x);
  PaintFrame(brush);
}

// Paints the face of a boss on a small disc with an edge of ink, such as for a row in a list.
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
