#include "theme/BossPortrait.h"

#include <cstdlib>
#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

constexpr float aboveCard = 24;   // how far a head can reach beyond the upper edge of the card
constexpr float headWidth = 252;  // what is beyond that fades, because texts stand there
constexpr Vec2 lairSize{230, 280};

// Returns how much of a picture is seen at `x`, from 0 to 1: all of it up to `begin`, and nothing
// from `end` on.
float SeenAt(float x, float begin, float end) {
  return Eased((end - x) / (end - begin));
}

// Returns the same for `y` in a picture whose lower edge is at `height`. If the card is higher, the
// picture gets lost in the dark below, too.
float SeenAtFoot(const Brush& brush, float y, float height) {
  return height < brush.Size().y ? SeenAt(y, height - 70, height) : 1;
}

// Paints the land where a boss lives onto the card, whose lower edge is at `height`. `seenAt` is a
// function of a point: how much of the land is seen there, from 0 to 1.
void PaintLair(Brush& brush, std::string_view boss, Rect place, float height, auto seenAt) {
  Layer lair(brush);
  Brush painter = lair.Painter();
  if (!PaintListed(painter, "lairs", boss, place)) PaintDrawing(painter, "lairs/moon", place);
  const Rect card{{0, aboveCard}, {brush.Size().x, height - aboveCard}};
  brush.FillWithin(card, Everywhere(), [&](float x, float y) {
    return Faded(lair.At({x, y}), seenAt(x, y) * SeenAtFoot(brush, y, height));
  });
}

// Paints the lair around the head. On the right, it gets lost in the dark behind the texts.
void PaintLairAroundHead(Brush& brush, std::string_view boss, float height) {
  const float width = brush.Size().x;
  const Vec2 size = lairSize * (0.62f * width / lairSize.x);
  const float hiddenSky = 0.2f * size.y;  // above the card
  PaintLair(brush, boss, {{0, aboveCard - hiddenSky}, size}, height,
            [=](float x, float) { return SeenAt(x, 0.34f * width, 0.56f * width); });
}

// Paints the same land once more behind the texts on the right: larger, and so faint that one can
// read them. It gets clearer downwards.
void PaintLairBehindTexts(Brush& brush, std::string_view boss, float height) {
  constexpr float left = 150;  // where the first picture still hides it
  const float width = brush.Size().x - left;
  if (width < lairSize.x) return;
  const Vec2 size = lairSize * (width / lairSize.x);
  const float hiddenGround = 0.14f * size.y;  // below the card
  PaintLair(brush, boss, {{left, height + hiddenGround - size.y}, size}, height,
            [=](float, float y) { return 0.4f * y / height; });
}

// Paints the head of a boss before his lair, as a square with this side. It stands at the lower
// left and may be higher than the card.
void PaintHeadOf(Brush& brush, std::string_view boss, float height, float side) {
  Layer head(brush);
  Brush painter = head.Painter();
  constexpr float hiddenLeft = 18;
  const Rect place{{-hiddenLeft, height - side}, {side, side}};
  PaintListed(painter, "foes", boss, place, Shown::Face);
  painter.LightUp();
  brush.FillWithin({{0, 0}, {headWidth, height}}, Everywhere(), [&](float x, float y) {
    const float seen = SeenAt(x, headWidth - 36, headWidth) * SeenAtFoot(brush, y, height);
    return Faded(head.At({x, y}), seen);
  });
}

}  // namespace

// Paints the head of a boss before his lair, which gets dark on the right. The words are his size
// in percent and his name.
void PaintBossPortrait(Brush& brush, std::string_view words) {
  const auto [percent, name] = SplitAtSpace(words);
  const float size = static_cast<float>(std::atoi(std::string(percent).c_str())) / 100;
  constexpr float highestLair = 300;
  const float cardHeight = brush.Size().y;
  // In a much higher card, the lair is at the top, since neither it nor the head gets larger.
  const bool isHighCard = cardHeight >= 1.4f * highestLair;
  const float height = isHighCard ? highestLair : cardHeight;
  PaintLairBehindTexts(brush, name, height);
  PaintLairAroundHead(brush, name, height);
  const float largestHead = std::min(headWidth + 10, height);
  PaintHeadOf(brush, name, height, /*side=*/largestHead * size);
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
