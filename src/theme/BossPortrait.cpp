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

// Returns a colour that differs more from grey.
Color MoreVivid(Color color) {
  constexpr float strength = 1.55f;
  const float grey = static_cast<float>(color.r + color.g + color.b) / 3;
  const auto vivid = [=](uint8_t part) {
    return static_cast<uint8_t>(std::clamp(grey + strength * (part - grey), 0.0f, 255.0f));
  };
  return {vivid(color.r), vivid(color.g), vivid(color.b), color.a};
}

// Paints the land where a boss lives all over a card. It is lit around a place, and gets dark with
// the distance from there, so that texts can be read.
void PaintLair(Brush& brush, std::string_view boss, Rect card, Vec2 lit, Vec2 reach) {
  constexpr Vec2 landSize{720, 400};  // of the drawings
  constexpr float skyAbove = 240;     // that they also have
  constexpr float wider = 1.12f;      // than the card, whose edges cut off both sides
  const Vec2 size =
      landSize * std::max(wider * card.size.x / landSize.x, card.size.y / (landSize.y + skyAbove));
  // In a low card, one sees the middle of the land. In a high one, it lies at the foot.
  const float top = std::max(card.Max().y - size.y, card.Center().y - size.y / 2);
  const Rect place{{card.Center().x - size.x / 2, top}, size};
  Layer land(brush);
  Brush painter = land.Painter();
  if (!PaintListed(painter, "lairs", boss, place))
    PaintDrawing(painter, "lairs/evening", place, {{"moon", "#f2e4b8"}});
  brush.FillWithin(card, Everywhere(), [&](float x, float y) {
    const float away = std::hypot((x - lit.x) / reach.x, (y - lit.y) / reach.y);
    constexpr float darkest = 0.62f, brightest = 0.12f;
    const float darkness = brightest + (darkest - brightest) * Eased(away);
    return Darker(MoreVivid(land.At({x, y})), darkness);
  });
}

// Returns how far hair, horns or a raised weapon reach beyond the upper edge of the square that
// shows the face of a boss, as a part of the square's side. What is far on the left doesn't count.
float HeightAboveFace(std::string_view boss) {
  constexpr int side = 40, farLeft = 8, beyondRight = 8;  // pixels, which are enough to find it out
  Bitmap small(side + beyondRight, 2 * side);
  Brush painter(small, /*pixelsPerUnit=*/1);
  PaintListed(painter, "foes", boss, /*place=*/{{0, side}, {side, side}}, Shown::Face);
  for (int y = 0; y < side; ++y)
    for (int x = farLeft; x < small.width; ++x)
      if (painter.IsPainted({1.0f * x, 1.0f * y})) return 1 - 1.0f * y / side;
  return 0;
}

// Returns the square for the face of a boss, who stands on the right of a card. His hair or hat may
// reach beyond its upper edge. `size` is less than 1 for a small boss.
Rect PlaceOfFace(std::string_view boss, Rect card, float size) {
  constexpr float highest = 8;  // where hair and hats end
  // He stands near the foot of the card. In a high one, his head would be too far down there.
  const float nearFoot = 0.9f * card.size.y, lowest = 0.5f * card.size.x;
  const float foot = card.min.y + std::min(nearFoot, lowest);
  const float roomForFace = (foot - highest) / (1 + HeightAboveFace(boss));
  const float widest = 0.44f * card.size.x, highestFace = 0.8f * card.size.y;
  const float side = size * std::min({roomForFace, widest, highestFace});
  const float middle = 0.74f * card.size.x;
  return {{middle - side / 2, foot - side}, {side, side}};
}

// Puts a boss onto a card. If an arm or a weapon reaches to the texts on the left, it gets dark
// there.
void ShowFigure(Brush& brush, Rect card, const Layer& figure) {
  const float textsEnd = 0.54f * card.size.x;
  brush.Fill(Everywhere(), [&](float x, float y) {
    constexpr float fade = 42, darkest = 0.82f;
    const Color color = Darker(figure.At({x, y}), darkest * Eased((textsEnd - x) / fade));
    const bool isOnCard = y >= card.min.y;
    if (isOnCard) return color;
    // What stands out from the card has no glow, and doesn't reach its right corner.
    constexpr float mostOfGlow = 0.7f, corner = 32;
    const float solid = Eased((color.a / 255.0f - mostOfGlow) / (1 - mostOfGlow));
    return Faded(color, solid * Eased((card.size.x - x) / corner));
  });
}

// Paints the golden line of a card. It is in front of the boss, but at the upper edge, from which
// his head stands out, it is behind him.
void PaintFrameBehindHead(Brush& brush, Rect card, const Layer& figure) {
  constexpr float upperEdge = 14;
  Layer frame(brush, card.size);
  Brush painter = frame.Painter();
  PaintFrame(painter);
  brush.FillWithin(card, Everywhere(), [&](float x, float y) {
    const bool isBehindHead = y < card.min.y + upperEdge;
    const float hidden = isBehindHead ? figure.At({x, y}).a / 255.0f : 0;
    return Faded(frame.At(Vec2{x, y} - card.min), 1 - hidden);
  });
}

}  // namespace

// Paints a boss on the right of a card, before his lair. The words are his size in percent and his
// name.
void PaintBossPortrait(Brush& brush, std::string_view words) {
  constexpr float aboveCard = 24;  // how far the picture reaches beyond the card's upper edge
  const auto [percent, name] = SplitAtSpace(words);
  const float size = static_cast<float>(std::atoi(std::string(percent).c_str())) / 100;
  const Vec2 all = brush.Size();
  const Rect card{{0, aboveCard}, {all.x, all.y - aboveCard}}, face = PlaceOfFace(name, card, size);
  PaintLair(brush, name, card, /*lit=*/face.Center(), /*reach=*/all * Vec2{0.6f, 1.1f});
  Layer figure(brush);
  Brush painter = figure.Painter();
  PaintListed(painter, "foes", name, face, Shown::Face);
  painter.DarkenTowardsFeet();
  ShowFigure(brush, card, figure);
  PaintFrameBehindHead(brush, card, figure);
}

// Paints the lair of a boss who stands at the foot of a high card, below the texts.
void PaintBossLair(Brush& brush, std::string_view boss) {
  const Vec2 size = brush.Size();
  PaintLair(brush, boss, brush.Whole(), size * Vec2{0.5f, 0.72f}, size * Vec2{0.75f, 0.7f});
  PaintFrame(brush);
}

// Paints the head of a boss on a small disc, such as for a row in a list.
void PaintBossMark(Brush& brush, std::string_view name) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 1;
  Layer head(brush);
  Brush headPainter = head.Painter();
  PaintListed(headPainter, "foes", name, brush.Whole(), Shown::Face);
  brush.Fill(Disc(middle, radius), Rgb(0xcdbfa4));  // behind the head
  brush.Fill(Disc(middle, radius), [&](float x, float y) { return head.At({x, y}); });
  brush.Fill(Outline(Disc(middle, radius - 0.5f), /*width=*/1.8f), ink);
}
