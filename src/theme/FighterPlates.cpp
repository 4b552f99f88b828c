#include "theme/FighterPlates.h"

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

constexpr Color lacquer = Rgb(0x1b1512), brass = Rgb(0xd8b468);
constexpr float heightOfStrip = 18;

// Paints the strip behind a fighter's name. Its ends are slanted and a little torn, and a thin line
// of brass along its upper edge fades towards them.
void PaintNameStrip(Brush& brush, Color color) {
  const float width = brush.Size().x;
  const auto toEnd = [width](float x) { return std::min(x, width - x); };
  const Rect strip{{0, 0}, {width, heightOfStrip}};
  brush.FillRect(strip, [=](float x, float y) {
    const float down = y / heightOfStrip;    // 0 at the upper edge, 1 at the lower one
    const int seed = x < width / 2 ? 1 : 2;  // so that both ends are torn in different ways
    const float slanted = 5 - 4 * down, torn = 0.7f * Noise(y / 1.5f, 0, seed);
    const float cover = std::clamp(toEnd(x) - slanted - torn, 0.0f, 1.0f);
    return WithOpacity(Mix(color, Darker(color, 0.45f), down), 0.95f * cover);
  });
  const float lineY = 0.6f;
  brush.FillWithin(
      {{0, 0}, {width, 2}}, Line({9, lineY}, {width - 9, lineY}, /*width=*/0.9f),
      [=](float x, float) { return WithOpacity(brass, SmoothStep((toEnd(x) - 8) / 34)); });
}

}  // namespace

// Paints the ground of a fighter's name and bars: a coloured strip for the name, and joined to it a
// frame for his hit points. The narrower frame below that is for his two thin bars.
void PaintPlate(Brush& brush, Color strip) {
  PaintNameStrip(brush, strip);
  const Vec2 size = brush.Size();
  constexpr float height = 18, inset = 9;
  const Rect frame{{1, heightOfStrip - 0.5f}, {size.x - 2, height}};
  // The lower frame begins behind the upper one, which hides its round upper corners.
  const Rect below{{inset, frame.Center().y}, {size.x - 2 * inset, size.y - frame.Center().y}};
  brush.Fill(Box(below, /*radius=*/3), lacquer);
  brush.Fill(Box(frame, /*radius=*/5), lacquer);
  brush.Fill(Outline(Box(WithoutMargin(frame, {0.5f, 0.5f}), /*radius=*/4.5f), /*width=*/0.9f),
             WithOpacity(brass, 0.9f));
}

// Paints what is seen of a bar where it isn't full: a groove, with the shadow of its upper edge.
void PaintGroove(Brush& brush) {
  const float radius = std::min(4.0f, brush.Size().y / 2);
  brush.Fill(Box(brush.Whole(), radius),
             Downwards(brush.Whole(), Rgb(0x0f0b0a), Rgb(0x5a463c), /*stains=*/0));
}

// Paints the filled part of a slim bar, such as the health that a fighter has left. Light falls on
// its upper edge. Below, it is so dark that white digits can be read on it.
void PaintSlimBar(Brush& brush, Color color) {
  const Rect bar = brush.WithinMargin(std::min(0.8f, 0.08f * brush.Size().y));
  const float radius = std::min(3.5f, bar.size.y / 2);
  const Color edge = Mix(color, lightPaper, 0.45f), low = Darker(color, 0.3f);
  brush.Fill(Box(bar, radius), [=](float, float y) {
    constexpr float lit = 0.16f;  // this part of the height
    const float down = (y - bar.min.y) / bar.size.y;
    return down < lit ? edge : Mix(color, low, (down - lit) / (1 - lit));
  });
}
