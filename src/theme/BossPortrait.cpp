#include "theme/BossPortrait.h"

#include <cstdlib>
#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

constexpr float aboveCard = 24;   // how far a head can reach beyond the upper edge of the card
constexpr float headWidth = 252;  // what is beyond that fades, because texts stand there
constexpr Vec2 lairSize{230, 280};

// Returns how much of a picture is seen at `x`, from 0 to 1: all of it up to `begin`, and nothing
// from `end` on.
float SeenAt(float x, float begin, float end) {
  const float dark = std::clamp((x - begin) / (end - begin), 0.0f, 1.0f);
  return 1 - dark * dark * (3 - 2 * dark);  // without a hard edge at both ends
}

// Returns the same for `y` in a picture whose lower edge is at `height`. If the card is higher, the
// picture gets lost in the dark below, too.
float SeenAtFoot(const Brush& brush, float y, float height) {
  return height < brush.Size().y ? SeenAt(y, height - 70, height) : 1;
}

// Returns the colour of a head at a place, as if it were lit by what is behind it: dark below and
// on the left, with a bright rim above and on the right. `height` is that of the whole picture.
Color Lit(const Layer& head, Vec2 place, float height) {
  const Color color = head.At(place);
  const float down = place.y / height, right = place.x / headWidth;  // both from 0 to 1
  constexpr float lightPart = 0.25f;  // the upper quarter has no shadow
  const float darkness = std::clamp(0.9f * (down - lightPart - 0.35f * right), 0.0f, 0.6f);
  const Color shaded = Mix(color, night, darkness);
  constexpr Vec2 towardsLight{2.4f, -2.4f};  // to the upper right, as far as the rim is wide
  const float rim = 1 - head.At(place + towardsLight).a / 255.0f;  // 1 if the head ends there
  const Color lit = Mix(shaded, Rgb(0xffedc4), 0.75f * rim);
  return Faded(lit, color.a / 255.0f * SeenAt(place.x, headWidth - 36, headWidth));
}

// Paints the lair of a boss onto the card, whose lower edge is at `height`. It gets lost in the
// dark behind the texts on the right.
void PaintLair(Brush& brush, std::string_view boss, float height) {
  Layer lair(brush);
  Brush painter = lair.Painter();
  const float width = brush.Size().x;
  const Vec2 drawing = lairSize * (0.62f * width / lairSize.x);  // higher than the card
  const Rect place{{0, aboveCard - 0.2f * drawing.y}, drawing};
  if (!PaintListed(painter, "lairs", boss, place)) PaintDrawing(painter, "lairs/moon", place);
  const Rect card{{0, aboveCard}, {width, height - aboveCard}};
  brush.FillWithin(card, Everywhere(), [&](float x, float y) {
    const float seen = SeenAt(x, 0.34f * width, 0.56f * width) * SeenAtFoot(brush, y, height);
    return Faded(lair.At({x, y}), seen);
  });
}

// Paints the same land once more behind the texts on the right: larger, and so dark that one can
// read them. Of its lower part, one sees more than of its sky.
void PaintLandBehindTexts(Brush& brush, std::string_view boss, float height) {
  constexpr float left = 150;  // where the lair still hides it
  const float width = brush.Size().x - left;
  if (width < lairSize.x) return;
  Layer land(brush);
  Brush painter = land.Painter();
  const Vec2 size = lairSize * (width / lairSize.x);
  const float hidden = 0.14f * size.y;  // of its ground, below the card
  const Rect place{{left, height + hidden - size.y}, size};
  if (!PaintListed(painter, "lairs", boss, place)) PaintDrawing(painter, "lairs/moon", place);
  const auto colors = [&](float x, float y) {
    constexpr float darkness = 0.45f, strongest = 0.75f;
    const float down = (y - aboveCard) / (height - aboveCard);  // from 0 to 1
    const Color color = land.At({x, y});
    const float seen = strongest * down * SeenAtFoot(brush, y, height);
    return Thin(Mix(color, night, darkness), seen * color.a / 255.0f);
  };
  const Rect card{{left, aboveCard}, {width, height - aboveCard}};
  brush.FillWithin(card, Everywhere(), colors);
}

// Paints the head of a boss before his lair, as a square with this side. It stands at the lower
// left and may be higher than the card.
void PaintHeadOf(Brush& brush, std::string_view boss, float height, float side) {
  Layer head(brush);
  Brush painter = head.Painter();
  constexpr float hiddenLeft = 18;
  const Rect place{{-hiddenLeft, height - side}, {side, side}};
  PaintListed(painter, "foes", boss, place, Shown::Face);
  brush.FillWithin({{0, 0}, {headWidth, height}}, Everywhere(), [&](float x, float y) {
    return Faded(Lit(head, {x, y}, height), SeenAtFoot(brush, y, height));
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
  PaintLandBehindTexts(brush, name, height);
  PaintLair(brush, name, height);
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
