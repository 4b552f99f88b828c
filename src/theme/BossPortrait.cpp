#include "theme/BossPortrait.h"

#include <cstdlib>
#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// A drawing on a bitmap of its own, so that the colours of its pixels can be changed.
class Layer {
 public:
  explicit Layer(const Brush& picture)
      : scale(picture.PixelsPerUnit()), bitmap(picture.Pixels().first, picture.Pixels().second) {}

  Brush Painter() { return {bitmap, scale}; }
  // Returns the colour at a place, which is transparent beyond the edges.
  Color At(Vec2 place) {
    const int x = static_cast<int>(place.x * scale), y = static_cast<int>(place.y * scale);
    const bool isInside = x >= 0 && y >= 0 && x < bitmap.width && y < bitmap.height;
    return isInside ? bitmap.At(x, y) : Color{0, 0, 0, 0};
  }

 private:
  float scale;
  Bitmap bitmap;
};

constexpr float aboveCard = 24;  // how far a head can reach beyond the upper edge of the card
constexpr Vec2 lairSize{230, 280};
constexpr float drySide = 26;  // how wide the edge is where the brush runs dry

// Returns how far a place is beyond the painted ground, which ends on the right where the brush has
// run dry: in streaks of different lengths.
float BeyondGround(float x, float y) {
  const float streaks = 11 * Noise(x / 70, y / 2.4f, 6) + 9 * Cloud(0, y / 26, 5);
  return x - 200 + streaks;
}

// Makes a head look lit by what is behind it: dark below and on the left, with a bright rim above
// and on the right.
Color Lit(Layer& head, Vec2 place, float height) {
  const Color color = head.At(place);
  const float dark = place.y / height - 0.25f - 0.35f * place.x / lairSize.x;
  const Color shaded = Mix(color, night, std::clamp(0.9f * dark, 0.0f, 0.6f));
  const float rim = 1 - head.At(place + Vec2{2.4f, -2.4f}).a / 255.0f;
  Color lit = Mix(shaded, Rgb(0xffedc4), 0.75f * rim);
  lit.a = color.a;
  return lit;
}

}  // namespace

void PaintBossPortrait(Brush& brush, std::string_view words) {
  constexpr float largest = 274;
  const size_t space = std::min(words.find(' '), words.size());
  const float percent = static_cast<float>(std::atoi(std::string(words.substr(0, space)).c_str()));
  const std::string_view name = words.substr(std::min(space + 1, words.size()));
  const bool isLowCard = brush.Size().y < 1.4f * largest;
  const float height = isLowCard ? brush.Size().y : largest;  // in a high card, he is at the top

  Layer lair(brush), head(brush);
  Brush lairPainter = lair.Painter(), headPainter = head.Painter();
  const Rect ground{{0, height - lairSize.y}, lairSize};
  if (!PaintListed(lairPainter, "lairs", name, ground))
    PaintDrawing(lairPainter, "lairs/moon", ground);
  const float side = 0.92f * std::min(largest, height) * percent / 100;
  PaintListed(headPainter, "foes", name, {{-6, height - side}, {side, side}}, Shown::Face);

  const Rect card{{0, aboveCard}, {lairSize.x, height - aboveCard}};
  brush.FillWithin(
      card, BeyondGround,
      [&](float x, float y) {
        return lair.At({x, y});
      },
      drySide);
  brush.FillWithin(
      {{0, 0}, {lairSize.x, height}}, [](float x, float y) { return BeyondGround(x, y) - 6; },
      [&](float x, float y) {
        return Lit(head, {x, y}, height);
      },
      drySide);
}

void PaintBossMark(Brush& brush, std::string_view name) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 1;
  Layer head(brush);
  Brush headPainter = head.Painter();
  PaintListed(headPainter, "foes", name, brush.Whole(), Shown::Face);
  brush.Fill(Disc(middle, radius), Rgb(0xcdbfa4));
  brush.Fill(Disc(middle, radius), [&](float x, float y) { return head.At({x, y}); });
  brush.Fill(Outline(Disc(middle, radius - 0.5f), 1.8f), ink);
}
