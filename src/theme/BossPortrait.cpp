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

constexpr float aboveCard = 24;  // how far a head can reach beyond the upper edge of the card
constexpr Vec2 lairSize{230, 280};
constexpr float drySide = 26;  // how wide the edge is where the brush runs dry

// Returns how far a place is beyond the painted ground, which ends on the right where the brush has
// run dry: in streaks of different lengths.
float BeyondGround(float x, float y) {
  const float streaks = 11 * Noise(x / 70, y / 2.4f, /*seed=*/6) + 9 * Cloud(0, y / 26, /*seed=*/5);
  return x - (200 - streaks);
}

// Returns the colour of a head at a place, as if it were lit by what is behind it: dark below and
// on the left, with a bright rim above and on the right.
Color Lit(const Layer& head, Vec2 place, float height) {
  const Color color = head.At(place);
  const float darkness = 0.9f * (place.y / height - 0.25f - 0.35f * place.x / lairSize.x);
  const Color shaded = Mix(color, night, std::clamp(darkness, 0.0f, 0.6f));
  const Color towardsLight = head.At(place + Vec2{2.4f, -2.4f});
  const float rim = 1 - towardsLight.a / 255.0f;  // 1 if the head ends there
  Color lit = Mix(shaded, Rgb(0xffedc4), 0.75f * rim);
  lit.a = color.a;
  return lit;
}

// Paints the lair of a boss onto the card. Its lower edge is at `height`.
void PaintLair(Brush& brush, std::string_view boss, float height) {
  Layer lair(brush);
  Brush painter = lair.Painter();
  const Rect place{{0, height - lairSize.y}, lairSize};
  if (!PaintListed(painter, "lairs", boss, place)) PaintDrawing(painter, "lairs/moon", place);
  const Rect card{{0, aboveCard}, {lairSize.x, height - aboveCard}};
  const auto colors = [&](float x, float y) { return lair.At({x, y}); };
  brush.FillWithin(card, BeyondGround, colors, /*softness=*/drySide);
}

// Paints the head of a boss before his lair. It may be higher than the card.
void PaintHeadOf(Brush& brush, std::string_view boss, float height, float side) {
  Layer head(brush);
  Brush painter = head.Painter();
  PaintListed(painter, "foes", boss, {{-6, height - side}, {side, side}}, Shown::Face);
  const auto beyondEdge = [](float x, float y) { return BeyondGround(x, y) - 6; };
  const auto colors = [&](float x, float y) { return Lit(head, {x, y}, height); };
  brush.FillWithin({{0, 0}, {lairSize.x, height}}, beyondEdge, colors, /*softness=*/drySide);
}

}  // namespace

// Paints the head of a boss before his lair, with a dry edge on the right. The words are his size
// in percent and his name.
void PaintBossPortrait(Brush& brush, std::string_view words) {
  const auto [percent, name] = SplitAtSpace(words);  // the percentage is that of his size
  const float part = static_cast<float>(std::atoi(std::string(percent).c_str())) / 100;
  constexpr float largest = 274;
  const float cardHeight = brush.Size().y;
  const bool isHighCard = cardHeight >= 1.4f * largest;
  const float height = isHighCard ? largest : cardHeight;  // in a high card, he is at the top
  PaintLair(brush, name, height);
  PaintHeadOf(brush, name, height, /*side=*/0.92f * std::min(largest, height) * part);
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
