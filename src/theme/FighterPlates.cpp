#include "theme/FighterPlates.h"

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

constexpr Color lacquer = Rgb(0x1b1512), brass = Rgb(0xd8b468);
constexpr float heightOfBand = 18;

// Paints the ground of a fighter's name: an even band with clear edges, and a thin line of brass
// above it.
void PaintNameBand(Brush& brush, Color color) {
  constexpr float radius = 3.5f, beside = 1;  // It is a little narrower than the frame below it.
  const float width = brush.Size().x - 2 * beside;
  const Rect band{{beside, 0}, {width, heightOfBand + radius}};  // The frame covers its lower end.
  brush.Fill(Box(band, radius), WithOpacity(Mix(color, lacquer, 0.45f), 0.92f));
  brush.FillRect({{beside + radius, 0}, {width - 2 * radius, 0.9f}}, WithOpacity(brass, 0.75f));
}

}  // namespace

// Paints the ground of a fighter's name and hit points: a coloured band for the name, and below it
// a slim frame for the bar.
void PaintPlate(Brush& brush, Color band) {
  PaintNameBand(brush, band);
  const Vec2 size = brush.Size();
  const Rect frame{{1, heightOfBand - 1}, {size.x - 2, size.y - heightOfBand}};
  brush.Fill(Box(frame, /*radius=*/5), lacquer);
  brush.Fill(Outline(Box(WithoutMargin(frame, {0.6f, 0.6f}), /*radius=*/4.5f), /*width=*/1.1f),
             brass);
}

// Paints the dark groove of a thin bar, in which PaintThinBar shows how much is left.
void PaintThinGroove(Brush& brush) {
  const float radius = brush.Size().y / 2;
  brush.Fill(Box(brush.Whole(), radius), lacquer);
  brush.Fill(Outline(Box(brush.WithinMargin(0.5f), radius - 0.5f), /*width=*/0.8f),
             WithOpacity(brass, 0.55f));
}

void PaintThinBar(Brush& brush, Color color) {
  const Rect bar = brush.WithinMargin(1.3f);
  brush.Fill(Box(bar, /*radius=*/bar.size.y / 2),
             Downwards(bar, Mix(color, lightPaper, 0.4f), color, /*stains=*/0));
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
